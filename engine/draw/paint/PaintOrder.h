#pragma once

#include "engine/ui/Paint.h"

namespace Corvane::Engine {

/// Where quads stand in the order of drawing.
struct PlacedQuads {
    size_t batch;  ///< quads of one batch are alike, so that one call draws them
    const PaintQuads* quads;
    auto operator<=>(const PlacedQuads&) const = default;
};

/// Puts alike things of a canvas together, in as few batches as can be: each joins an earlier batch of its kind if
/// nothing that is drawn after that overlaps it. What overlaps keeps its order. With a part of the screen, what does
/// not touch it is left out.
void PutTogether(const CanvasPaint& canvas, std::vector<PlacedQuads>& placed, const Area* part = nullptr);

}  // namespace Corvane::Engine
