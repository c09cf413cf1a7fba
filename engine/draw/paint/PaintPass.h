#pragma once

#include "engine/draw/GpuStore.h"
#include "engine/draw/Shader.h"
#include "engine/draw/paint/LetterAtlas.h"
#include "engine/draw/paint/PaintOrder.h"
#include "engine/draw/paint/PanelPieces.h"
#include "engine/ui/Canvas.h"

namespace Corvane::Engine {

class Screen;

/// Draws what canvases show: panels, pictures and letters.
class PaintPass {
public:
    PaintPass(World& world, GpuStore& store, ShaderQueue& queue);
    /// Begins to draw canvases of the screen into the bound target, which may have another size.
    void LookAtScreen(Vec2 size) const;
    /// Draws canvases in their order. If they are flat, all in one plane and nothing else beside them, what is covered
    /// costs nothing. Only what touches a part of the screen, if there is one.
    void Draw(std::span<const CanvasPaint* const> canvases, bool areFlat, const Area* part = nullptr);
    void Expect(const Glyph& letter) { letters.Expect(letter); }

private:
    /// Quads that are drawn in one go, as the first of them.
    struct Batch {
        const PaintQuads* like;
        size_t row;     // of a panel's values
        unsigned form;  // of its shader
        uint32_t first = 0, count = 0;
    };
    /// What the shader knows of a panel, as its block Panel.
    struct PanelRow {
        Vec4 box, straight, radial;
        Color top, middle, bottom;
        Vec4 edge;
        Color lineColor, lipColor, shadowColor;
        Vec4 shade, bands;
    };
    void Gather(std::span<const CanvasPaint* const> canvases, const Area* part);
    void GatherOrder();
    void Close(std::vector<Batch>& to, Batch batch);
    void CloseMiddles(std::vector<Batch>& to, std::vector<MeshVertex>& middles, const Batch& batch);
    void Add(const PaintQuads& quads, bool isAlone);
    void AddPanel(const PaintQuads& quads, bool isAlone);
    MeshVertex Placed(const PaintVertex& vertex, Vec3 amount = kZero) const;
    bool HasLetters(const PaintQuads& quads);
    void AddLetters(const PaintQuads& quads, Vec2 offset, float swell, const Color* color);
    size_t AddRow(const PaintQuads& quads);
    ShaderForms& FormsOf(const PaintQuads& quads);
    static unsigned FormOf(const PaintQuads& quads);
    static unsigned FormOfMiddle(const PaintQuads& panel);
    bool IsReady(const PaintQuads& quads);
    void Draw(const Batch& batch);
    void DrawSolids();

    const Screen& screen;
    GpuStore& store;
    ShaderBlock view{ShaderBlock::View, sizeof(Mat4)};
    LetterAtlas letters;
    ShaderForms panels, pictures, texts;
    ShaderRows<PanelRow> rows{ShaderBlock::Panel};
    std::vector<PlacedQuads> order;
    std::vector<MeshVertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<Batch> batches, solids;
    bool isFlat = false;
    unsigned layer = 0;                                  // of the last quads, in the order of drawing
    PanelPieces pieces;                                  // of one panel
    std::vector<MeshVertex> clearMiddles, solidMiddles;  // of one batch
    std::vector<MeshVertex> plainSolids;                 // of all: one call draws them
};

}  // namespace Corvane::Engine
