#pragma once

#include "engine/ui/Paint.h"

namespace Corvane::Engine {

/// Similar quads, and the index of the batch in which they are drawn.
struct BatchedQuads {
    size_t batchIndex;  ///< quads of one batch are alike and share a draw call
    const QuadBatch* quads;
    auto operator<=>(const BatchedQuads&) const = default;
};

/// Groups similar quads into as few batches as possible, without changing the order of overlapping quads. If
/// `visibleArea` is set, quads outside this part of the screen are skipped.
void BatchQuads(const PaintedCanvas& canvas, std::vector<BatchedQuads>& batchedQuads,
                const Rect* visibleArea = nullptr);

}  // namespace Corvane::Engine
