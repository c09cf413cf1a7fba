/*
 * Sorts the quads of a list into batches by comparing each with those placed before it. The placed
 * quads point into the list, so it must stay unchanged while they are in use.
 */
#include "engine/draw/PaintOrder.h"

namespace Corvane::Engine {

namespace {

bool AreAlike(const PaintQuads& a, const PaintQuads& b) {
    if (a.kind != b.kind || a.clip != b.clip) return false;
    switch (a.kind) {
        case PaintQuads::Kind::Panel:
            return a.panel == b.panel && a.panelSize == b.panelSize;
        case PaintQuads::Kind::Picture:
            return a.picture == b.picture;
        case PaintQuads::Kind::Text:
            return true;
    }
    return false;
}

bool Overlap(const Area& a, const Area& b) {
    const Vec2 aEnd = a.Max(), bEnd = b.Max();
    return a.min.x < bEnd.x && b.min.x < aEnd.x && a.min.y < bEnd.y && b.min.y < aEnd.y;
}

}  // namespace

void PutTogether(const PaintList& list, std::vector<PlacedQuads>& placed) {
    placed.clear();
    size_t batches = 0;
    for (const PaintQuads& quads : list) {
        size_t earliest = 0;
        for (const PlacedQuads& other : placed) {
            if (other.batch > earliest && Overlap(other.quads->covers, quads.covers)) earliest = other.batch;
        }
        // If A and C are alike and B differs, A gets batch 0 and B batch 1. If C overlaps B,
        // `earliest` is 1 and C opens batch 2; otherwise it joins A.
        size_t batch = batches;
        for (const PlacedQuads& other : placed) {
            if (other.batch >= earliest && other.batch < batch && AreAlike(*other.quads, quads)) batch = other.batch;
        }
        if (batch == batches) ++batches;
        placed.push_back({batch, &quads});
    }
    std::ranges::sort(placed);  // quads of a list lie in the order of drawing
}

}  // namespace Corvane::Engine
