#pragma once

#include "engine/draw/GpuResources.h"
#include "engine/draw/Shader.h"
#include "engine/draw/paint/GlyphAtlas.h"
#include "engine/draw/paint/PaintOrder.h"
#include "engine/draw/paint/PanelPieces.h"
#include "engine/ui/Canvas.h"

namespace Corvane::Engine {

class Screen;

/// Draws the contents of canvases: panels, images and text.
class CanvasPass {
public:
    CanvasPass(World& world, GpuResources& gpuResources, ShaderQueue& shaderQueue);
    /// Sets up the view for drawing screen canvases into the bound render target. `size` is the size of the target,
    /// which can differ from the size of the screen.
    void SetUpScreenView(Vec2 size) const;
    /// Draws canvases in order. Set `areCoplanar` to true if they all lie in one plane and nothing else is drawn, so
    /// that a depth test can skip covered pixels. If `visibleArea` is set, only quads that touch this part of the
    /// screen are drawn.
    void Draw(std::span<const PaintedCanvas* const> canvases, bool areCoplanar, const Rect* visibleArea = nullptr);
    void PrefetchGlyph(const Glyph& glyph) { glyphAtlas.Prefetch(glyph); }

private:
    /// A group of similar quads that share a draw call. The settings of `firstQuadBatch` apply to all of them.
    struct DrawCall {
        const QuadBatch* firstQuadBatch;
        size_t panelUniformRow;  // index of the panel's values in `panelUniforms`
        unsigned defineMask;
        uint32_t firstIndex = 0, indexCount = 0;
    };
    /// The uniforms of a panel. Must match the uniform block Panel in the shaders.
    struct PanelUniforms {
        Vec4 boxShape, linearGradient, radialGradient;
        Color topColor, middleColor, bottomColor;
        Vec4 edgeParameters;
        Color borderColor, bottomEdgeColor, shadowColor;
        Vec4 shadowParameters, stripeStrength;
    };
    void CollectDrawCalls(std::span<const PaintedCanvas* const> canvases, const Rect* visibleArea);
    void ConvertBatchesToDrawCalls();
    void AddDrawCall(std::vector<DrawCall>& target, DrawCall drawCall);
    void AddPanelInteriors(std::vector<DrawCall>& target, std::vector<MeshVertex>& interiorVertices,
                           const DrawCall& drawCall);
    void AddQuads(const QuadBatch& quads, bool isAloneInBatch);
    void AddPanel(const QuadBatch& quads, bool isAloneInBatch);
    MeshVertex ToMeshVertex(const QuadVertex& vertex, Vec3 shaderParameters = kZero) const;
    bool TryPrepareGlyphs(const QuadBatch& quads);
    void AddGlyphs(const QuadBatch& quads, Vec2 offset, float outlineWidth, const Color* color);
    size_t AddPanelUniforms(const QuadBatch& quads);
    ShaderVariants& ShadersFor(const QuadBatch& quads);
    static unsigned DefineMaskFor(const QuadBatch& quads);
    static unsigned InteriorDefineMaskFor(const QuadBatch& panel);
    bool TryPrepare(const QuadBatch& quads);
    void Draw(const DrawCall& drawCall);
    void DrawOpaque();

    const Screen& screen;
    GpuResources& gpuResources;
    UniformBlock viewBlock{UniformBlock::View, sizeof(Mat4)};
    GlyphAtlas glyphAtlas;
    ShaderVariants panelShaders, pictureShaders, textShaders;
    UniformRows<PanelUniforms> panelUniforms{UniformBlock::Panel};
    std::vector<BatchedQuads> batchedQuads;
    std::vector<MeshVertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<DrawCall> drawCalls, opaqueDrawCalls;
    bool areCanvasesCoplanar = false;
    unsigned drawOrder = 0;                                         // position of the last quads in the drawing order
    PanelPieces panelPieces;                                        // pieces of the current panel
    std::vector<MeshVertex> transparentInteriors, opaqueInteriors;  // vertices of the current batch
    std::vector<MeshVertex> plainOpaqueInteriors;                   // vertices of all batches, drawn in one call
};

}  // namespace Corvane::Engine
