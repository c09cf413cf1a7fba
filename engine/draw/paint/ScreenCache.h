#pragma once

#include <memory>

#include "engine/draw/paint/DirtyRectTracker.h"

namespace Corvane::Engine {

class RenderTarget;
class CanvasPass;
class Shader;

/// Keeps a copy of the screen while only canvases are visible, so that a small change only redraws the affected areas.
class ScreenCache {
public:
    ScreenCache(CanvasPass& canvasPass, const Shader& blitShader);
    ~ScreenCache();

    enum class DrawResult { Unchanged, Drawn, TooManyChanges };
    /// Redraws the parts of the screen that have changed. Returns TooManyChanges, without drawing anything, if the
    /// caller has to draw the whole screen instead. `changingPictures` are textures that change every frame.
    DrawResult Draw(std::span<const PaintedCanvas* const> canvases, std::span<const Picture* const> changingPictures,
                    Vec2 size, Color background);
    /// Discards the copy of the screen. Call this after drawing anything else to the screen, or if the screen may have
    /// lost its contents.
    void Invalidate();

private:
    void RedrawRects(std::span<const PaintedCanvas* const> canvases, std::span<const Rect> rects, Color background);

    CanvasPass& canvasPass;
    const Shader& blitShader;
    DirtyRectTracker dirtyRectTracker;
    std::unique_ptr<RenderTarget> screenCopy;  // nullptr until there is a small change
    int unchangedFrameCount = 0;               // successive frames that drew nothing
};

}  // namespace Corvane::Engine
