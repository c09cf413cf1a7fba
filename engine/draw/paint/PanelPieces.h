#pragma once

#include <span>

#include "engine/ui/Paint.h"

namespace Corvane::Engine {

/// Divides a panel into quads that meet without a gap. Its edges need an expensive shader. Its middle, which isn't
/// affected by any edge effects, can be filled by interpolating between vertex colours.
class PanelPieces {
public:
    /// Divides a panel and replaces the previous one.
    void Divide(const PaintQuads& panel);
    /// Uses a panel as a single piece, without dividing it.
    void SetWhole(const PaintQuads& panel);

    std::span<const PaintVertex> Edges() const { return edges; }
    std::span<const PaintVertex> Middle() const { return middle; }
    /// False if the middle has bands or a radial gradient, which need a shader.
    static bool IsPlain(const PanelStyle& style) { return !style.isRadial && style.bands == 0; }

private:
    void CutOutMiddle(std::span<const PaintVertex> quad, Vec2 half);
    void AddColoredQuads(std::span<const PaintVertex> quad, const PaintQuads& panel);

    std::vector<PaintVertex> edges, middle;
};

/// The direction of a panel's linear gradient, scaled so that its dot product with a point rises by 1 from one end to
/// the other.
Vec2 GradientDirection(const PanelStyle& style, Vec2 half);
/// The position along `kGlossDirection` where a panel's gloss ends.
float GlossEnd(const PanelStyle& style, Vec2 half);
/// The direction of bands and gloss, with the same slant as the letters of titles. Must match panel.frag.
constexpr Vec2 kGlossDirection(0.906f, -0.423f);

}  // namespace Corvane::Engine
