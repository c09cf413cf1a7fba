#pragma once

#include <span>

#include "engine/ui/Paint.h"

namespace Corvane::Engine {

/// What a panel is drawn of, as quads that meet without a gap. Near its edges a shader has much to work out for each
/// point. Its middle, which nothing reaches that follows the edges, has the colours of its corners and those in
/// between.
class PanelPieces {
public:
    /// Takes the next panel.
    void Cut(const PaintQuads& panel);
    /// Takes one that is to stay in one piece.
    void Keep(const PaintQuads& panel);

    std::span<const PaintVertex> Edges() const { return edges; }
    std::span<const PaintVertex> Middle() const { return middle; }
    /// False if a middle has bands or a gradient around a point: then a shader has to fill it.
    static bool IsPlain(const PanelStyle& style) { return !style.isRadial && style.bands == 0; }

private:
    void CutOutMiddle(std::span<const PaintVertex> quad, Vec2 half);
    void Fill(std::span<const PaintVertex> quad, const PaintQuads& panel);

    std::vector<PaintVertex> edges, middle;
};

/// The way of a panel's straight gradient, divided by its length, so that a step along all of it is 1.
Vec2 WayOfGradient(const PanelStyle& style, Vec2 half);
/// How far along `kWayOfGloss` a panel's gloss reaches.
float EndOfGloss(const PanelStyle& style, Vec2 half);
/// Bands and gloss are as slanted as the letters of titles. The same stands in panel.frag.
constexpr Vec2 kWayOfGloss(0.906f, -0.423f);

}  // namespace Corvane::Engine
