#pragma once

#include "engine/draw/GpuStore.h"
#include "engine/draw/LetterAtlas.h"
#include "engine/draw/PaintOrder.h"
#include "engine/draw/Shader.h"
#include "engine/ui/Canvas.h"

namespace Corvane::Engine {

/// Draws what canvases show: panels, pictures and letters.
class PaintPass {
public:
    PaintPass(World& world, GpuStore& store, Preparations& later);
    /// Draws canvases in their order.
    void Draw(std::span<const CanvasPaint* const> canvases);
    void Expect(const Glyph& letter) { letters.Expect(letter); }

private:
    /// Quads that are drawn in one go, as the first of them.
    struct Batch {
        const PaintQuads* like;
        uint32_t first, count;
        size_t row;  // of a panel's values
    };
    /// What the shader knows of a panel, as its block Panel.
    struct PanelRow {
        Vec2 halfSize, center;
        Color top, middle, bottom;
        Vec2 along, inside;
        Vec4 shape, edge;
        Color lineColor, lipColor, shadowColor;
        Vec4 shade;
    };
    void Gather(std::span<const CanvasPaint* const> canvases);
    void Gather(const PaintList& list);
    void Add(const PaintQuads& quads);
    void AddQuads(const PaintQuads& quads);
    bool HasLetters(const PaintQuads& quads);
    void AddLetters(const PaintQuads& quads, Vec2 offset, float swell, const Color* color);
    size_t AddRow(const PaintQuads& quads);
    std::pair<ShaderForms&, unsigned> FormOf(const PaintQuads& quads);
    bool IsReady(const PaintQuads& quads);
    void Prepare(const Batch& batch);

    GpuStore& store;
    LetterAtlas letters;
    ShaderForms panels, pictures, texts;
    ShaderRows<PanelRow> rows{ShaderBlock::Panel};
    std::vector<PlacedQuads> order;
    std::vector<MeshVertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<Batch> batches;
};

}  // namespace Corvane::Engine
