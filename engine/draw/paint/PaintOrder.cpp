#include "engine/draw/paint/PaintOrder.h"

namespace Corvane::Engine {

namespace {

bool AreAlike(const QuadBatch& a, const QuadBatch& b) {
    if (a.kind != b.kind || a.clipPlanes != b.clipPlanes) return false;
    switch (a.kind) {
        case QuadBatch::Kind::Panel:
            return a.panelStyle == b.panelStyle && a.panelSize == b.panelSize;
        case QuadBatch::Kind::Picture:
            return a.picture == b.picture;
        case QuadBatch::Kind::Text:
            return true;
    }
    return false;
}

}  // namespace

void BatchQuads(const PaintedCanvas& canvas, std::vector<BatchedQuads>& batchedQuads, const Rect* visibleArea) {
    batchedQuads.clear();
    size_t batches = 0;
    for (const QuadBatch& quads : canvas.drawList) {
        if (visibleArea && !Intersects(QuadScreenBounds(quads, canvas.worldToCanvas), *visibleArea)) continue;
        size_t firstBatch = 0;
        for (const BatchedQuads& other : batchedQuads) {
            if (other.batchIndex > firstBatch && Intersects(other.quads->coveredArea, quads.coveredArea))
                firstBatch = other.batchIndex;
        }
        size_t batch = batches;
        for (const BatchedQuads& other : batchedQuads) {
            if (other.batchIndex >= firstBatch && other.batchIndex < batch && AreAlike(*other.quads, quads))
                batch = other.batchIndex;
        }
        if (batch == batches) ++batches;
        batchedQuads.push_back({batch, &quads});
    }
    std::ranges::sort(batchedQuads);  // by batch, then by address, which is the drawing order within a batch
}

}  // namespace Corvane::Engine
