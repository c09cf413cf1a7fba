#pragma once

#include <unordered_map>

#include "engine/draw/ModelPass.h"
#include "engine/ui/Canvas.h"

namespace Corvane::Engine {

/// Draws what canvases show: panels, pictures and letters.
class PaintPass {
public:
    PaintPass(World& world, GpuStore& store, DrawStatistics& statistics);
    ~PaintPass();

    void Draw(const CanvasPaint& canvas, const Mat4& viewProjection);

private:
    /// Where a letter lies in the picture of all letters.
    struct Place {
        Vec2 min{0}, size{0};
    };
    const Place& Find(const Glyph& glyph);
    void AddLetters(const PaintQuads& quads);
    void AddQuads(const PaintQuads& quads);
    void SetPanel(const PaintQuads& quads) const;

    GpuStore& store;
    DrawStatistics& statistics;
    Shader panel, picture, text;
    unsigned letters = 0;  // distance fields of all letters met so far
    int nextX = 0, nextY = 0, rowHeight = 0;
    std::unordered_map<const Glyph*, Place> places;
    std::vector<MeshVertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<std::pair<size_t, size_t>> stretches;  // of the indices, for each group of quads
};

}  // namespace Corvane::Engine
