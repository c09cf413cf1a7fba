#pragma once

#include <memory>

#include "engine/draw/paint/Changes.h"

namespace Corvane::Engine {

class DrawTarget;
class PaintPass;
class Shader;

/// Keeps what the screen shows while there are only canvases: when little of them changes, only that is drawn anew.
class Page {
public:
    Page(PaintPass& paint, const Shader& stretch);
    ~Page();

    enum class Outcome { AsBefore, Drawn, TooMuch };
    /// Brings the screen up to date. `moving` are pictures in the canvases that are other ones each time; `ground` is
    /// what lies below all canvases. It draws nothing if the screen is good enough as it is, nor if too much has
    /// changed: then the whole screen is to be drawn without it.
    Outcome Draw(std::span<const CanvasPaint* const> canvases, std::span<const Picture* const> moving, Vec2 size,
                 Color ground);
    /// The screen shows something else now, or may have lost what it showed.
    void Forget();

private:
    void DrawParts(std::span<const CanvasPaint* const> canvases, std::span<const Area> parts, Color ground);

    PaintPass& paint;
    const Shader& stretch;
    Changes changes;
    std::unique_ptr<DrawTarget> kept;  // none until little changes
    int still = 0;                     // pictures that drew nothing, one after the other
};

}  // namespace Corvane::Engine
