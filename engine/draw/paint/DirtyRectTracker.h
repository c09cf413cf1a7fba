#pragma once

#include <span>

#include "engine/ui/Paint.h"

namespace Corvane::Engine {

/// Finds the areas of the screen to redraw by comparing the canvases with the last drawn frame.
class DirtyRectTracker {
public:
    /// The rectangles of the screen to redraw, in whole pixels. Empty if nothing has changed, or if the movement is so
    /// slow that it can wait for a later frame. `canvases` must be in drawing order. `changingPictures` are textures
    /// that change every frame, so areas that show them are always redrawn.
    std::span<const Rect> UpdateDirtyRects(std::span<const PaintedCanvas* const> canvases,
                                           std::span<const Picture* const> changingPictures, Vec2 newScreenSize);
    /// Makes the next call of UpdateDirtyRects() return the whole screen.
    void Invalidate() { screenSize = Vec2(0); }

private:
    struct QuadBatchRecord {
        uint64_t styleHash;  // hash of everything except the vertices
        uint64_t fullHash;   // hash of everything including the vertices
        Rect area;
        size_t firstVertex, vertexCount;  // range in `vertices`
    };
    struct FrameRecord {
        std::vector<QuadBatchRecord> quadBatches;  // in drawing order
        std::vector<QuadVertex> vertices;
    };
    void RecordQuadBatch(const QuadBatch& quads, const Rect& area);
    void CompareFrames();
    float MaxVertexMovement(const QuadBatchRecord& from, const QuadBatchRecord& to) const;
    void AddDirtyRect(Rect area);

    FrameRecord lastDrawnFrame, currentFrame;
    std::vector<Rect> dirtyRects;
    Vec2 screenSize{0};
    float maxVertexMovement = 0;  // greatest movement since the last drawn frame, in pixels
    int framesSinceLastDraw = 0;
};

}  // namespace Corvane::Engine
