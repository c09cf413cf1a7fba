#pragma once

#include <span>

#include "engine/ui/Paint.h"

namespace Corvane::Engine {

/// Divides a panel into its edges, which need an expensive shader, and its interior, which a cheaper one can draw.
class PanelPieces {
public:
    /// Divides a panel. Discards the pieces of the previous one.
    void Divide(const QuadBatch& panel);
    /// Treats the whole panel as edges, without dividing it.
    void SetWhole(const QuadBatch& panel);

    std::span<const QuadVertex> Edges() const { return edges; }
    std::span<const QuadVertex> Interior() const { return interior; }
    /// Whether the interior can be drawn with vertex colours only. Stripes and radial gradients need a shader.
    static bool IsPlain(const PanelStyle& style) { return !style.hasRadialGradient && style.stripeStrength == 0; }

private:
    void CutOutInterior(std::span<const QuadVertex> quad, Vec2 halfSize);
    void AddColoredQuads(std::span<const QuadVertex> quad, const QuadBatch& panel);

    std::vector<QuadVertex> edges, interior;
};

/// The direction of a panel's linear gradient, scaled so that its dot product with a position increases by 1 over the
/// length of the gradient.
Vec2 GradientDirection(const PanelStyle& style, Vec2 halfSize);
/// Where a panel's gloss (a slanted highlight) ends, as a position along `kGlossDirection`.
float GlossEnd(const PanelStyle& style, Vec2 halfSize);
/// The direction of stripes and gloss, with the same slant as the letters of titles. Must match panel.frag.
constexpr Vec2 kGlossDirection(0.906f, -0.423f);

}  // namespace Corvane::Engine
