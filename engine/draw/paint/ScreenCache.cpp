#include <GLES3/gl3.h>

#include "engine/draw/DrawTarget.h"
#include "engine/draw/paint/ScreenCache.h"
#include "engine/draw/paint/PaintPass.h"

namespace Corvane::Engine {

ScreenCache::ScreenCache(PaintPass& paint, const Shader& stretch) : paint(paint), stretch(stretch) {}
ScreenCache::~ScreenCache() = default;

void ScreenCache::Forget() {
    changes.Forget();
    kept.reset();
}

ScreenCache::Outcome ScreenCache::Draw(std::span<const CanvasPaint* const> canvases,
                                       std::span<const Picture* const> moving, Vec2 size, Color ground) {
    constexpr int kMostStill = 60;   // unchanged frames; then it is drawn anyway
    constexpr float kLittle = 0.4f;  // most of the screen that is redrawn in parts
    const std::span<const Area> parts = changes.Find(canvases, moving, size);
    if (parts.empty() && ++still < kMostStill) return Outcome::AsBefore;
    still = 0;
    float changed = 0;
    for (const Area& part : parts) changed += part.size.x * part.size.y / (size.x * size.y);
    if (changed > kLittle || (parts.empty() && !kept)) {
        kept.reset();
        return Outcome::TooMuch;
    }
    const Area all{Vec2(0), size};
    const bool isNew = !kept;
    if (isNew) kept = std::make_unique<DrawTarget>(int(size.x), int(size.y), false);
    DrawParts(canvases, isNew ? std::span(&all, 1) : parts, ground);
    kept->Stretch(stretch, 0, size);
    return Outcome::Drawn;
}

void ScreenCache::DrawParts(std::span<const CanvasPaint* const> canvases, std::span<const Area> parts, Color ground) {
    glBindFramebuffer(GL_FRAMEBUFFER, kept->Framebuffer());
    paint.LookAtScreen(kept->Size());
    glEnable(GL_SCISSOR_TEST);
    for (const Area& part : parts) {
        glScissor(int(part.min.x), int(part.min.y), int(part.size.x), int(part.size.y));
        glClearColor(ground.r, ground.g, ground.b, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        paint.Draw(canvases, true, &part);
    }
    glDisable(GL_SCISSOR_TEST);
    kept->Finish();
}

}  // namespace Corvane::Engine
