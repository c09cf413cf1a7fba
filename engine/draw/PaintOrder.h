#pragma once

#include "engine/ui/Paint.h"

namespace Corvane::Engine {

/// Where quads stand in the order of drawing.
struct PlacedQuads {
    size_t batch;  ///< quads of one batch are alike, so that one call draws them
    const PaintQuads* quads;
    auto operator<=>(const PlacedQuads&) const = default;
};

/// Puts alike things of a list together, in as few batches as can be: each joins an earlier batch of its kind if
/// nothing that is drawn after that overlaps it. What overlaps keeps its order.
void PutTogether(const PaintList& list, std::vector<PlacedQuads>& placed);

}  // namespace Corvane::Engine
