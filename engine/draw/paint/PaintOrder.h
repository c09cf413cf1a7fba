#pragma once

#include "engine/ui/Paint.h"

namespace Corvane::Engine {

/// The position of quads in the drawing order.
struct BatchedQuads {
    size_t batchIndex;  ///< quads of one batch are alike and share a draw call
    const PaintQuads* quads;
    auto operator<=>(const BatchedQuads&) const = default;
};

/// Groups similar quads into as few batches as possible. Overlapping quads keep their order. If `area` is set, quads
/// outside this part of the screen are skipped.
void BatchQuads(const PaintedCanvas& canvas, std::vector<BatchedQuads>& placed, const Area* area = nullptr);

}  // namespace Corvane::Engine
