#include "engine/draw/paint/ScreenCache.h"

#include <GLES3/gl3.h>

#include "engine/draw/RenderTarget.h"
#include "engine/draw/paint/CanvasPass.h"

namespace Corvane::Engine {

ScreenCache::ScreenCache(CanvasPass& canvasPass, const Shader& blitShader)
    : canvasPass(canvasPass), blitShader(blitShader) {}
ScreenCache::~ScreenCache() = default;

void ScreenCache::Invalidate() {
    dirtyRectTracker.Invalidate();
    screenCopy.reset();
}

ScreenCache::DrawResult ScreenCache::Draw(std::span<const PaintedCanvas* const> canvases,
                                          std::span<const Picture* const> changingPictures, Vec2 size,
                                          Color background) {
    constexpr int kMaxUnchangedFrames = 60;   // after this many, the screen is redrawn even if nothing has changed
    constexpr float kMaxChangedShare = 0.4f;  // if a larger part has changed, the whole screen is redrawn
    const std::span<const Rect> areas = dirtyRectTracker.UpdateDirtyRects(canvases, changingPictures, size);
    if (areas.empty() && ++unchangedFrameCount < kMaxUnchangedFrames) return DrawResult::Unchanged;
    unchangedFrameCount = 0;
    float changedShare = 0;
    for (const Rect& area : areas) changedShare += area.size.x * area.size.y / (size.x * size.y);
    if (changedShare > kMaxChangedShare || (areas.empty() && !screenCopy)) {
        screenCopy.reset();
        return DrawResult::TooManyChanges;
    }
    const Rect wholeScreen{Vec2(0), size};
    const bool isNew = !screenCopy;
    if (isNew) screenCopy = std::make_unique<RenderTarget>(int(size.x), int(size.y), false);
    RedrawRects(canvases, isNew ? std::span(&wholeScreen, 1) : areas, background);
    screenCopy->DrawScaledTo(blitShader, 0, size);
    return DrawResult::Drawn;
}

void ScreenCache::RedrawRects(std::span<const PaintedCanvas* const> canvases, std::span<const Rect> rects,
                              Color background) {
    glBindFramebuffer(GL_FRAMEBUFFER, screenCopy->Framebuffer());
    canvasPass.SetUpScreenView(screenCopy->Size());
    glEnable(GL_SCISSOR_TEST);
    for (const Rect& rect : rects) {
        glScissor(int(rect.min.x), int(rect.min.y), int(rect.size.x), int(rect.size.y));
        glClearColor(background.r, background.g, background.b, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        canvasPass.Draw(canvases, true, &rect);
    }
    glDisable(GL_SCISSOR_TEST);
    screenCopy->FinishDrawing();
}

}  // namespace Corvane::Engine
