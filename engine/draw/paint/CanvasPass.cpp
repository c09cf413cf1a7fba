#include "engine/draw/paint/CanvasPass.h"

#include <glm/ext/matrix_clip_space.hpp>
#include <ranges>

#include <GLES3/gl3.h>

#include "engine/scene/Camera.h"

namespace Corvane::Engine {

namespace {

/// Bit flags for shader variants. Each bit defines the preprocessor macro at the same position in kPaintDefines.
constexpr unsigned kClipped = 1, kShade = 2, kAmount = 4, kMiddle = 8, kPlain = 16;
const std::vector<std::string> kPaintDefines = {"CLIPPED", "SHADE", "AMOUNT", "MIDDLE", "PLAIN"};

const QuadBatch kPlainPanel;

/// Converts a distance in ems to a difference between distance field values (0 to 1).
constexpr float kFieldUnit = float(Font::kDistanceFieldFontSize) / (2 * Font::kDistanceFieldMargin);

bool IsOpaque(const PanelStyle& style) {
    return std::min({style.topColor.a, style.middleColor.a, style.bottomColor.a}) >= 1;
}

/// Whether the interior of a panel is completely opaque.
bool IsSolid(const QuadBatch& quads) {
    constexpr Vec4 kNoFade(0, 0, 0, 1);
    const auto isSolid = [](const QuadVertex& vertex) { return vertex.color.a >= 1; };
    const bool fades = quads.clipPlanes && ((*quads.clipPlanes)[4] != kNoFade || (*quads.clipPlanes)[5] != kNoFade);
    return !fades && IsOpaque(quads.panelStyle) && std::ranges::all_of(quads.vertices, isSolid);
}

}  // namespace

CanvasPass::CanvasPass(World& world, GpuResources& gpuResources, ShaderQueue& shaderQueue)
    : screen(world.GetService<Screen>()),
      gpuResources(gpuResources),
      glyphAtlas(world.threadPool),
      panelShaders(world.GetService<Content>(), "plain.vert", "panel.frag", kPaintDefines, {0, kShade, kMiddle, kPlain},
                   {kClipped, kClipped | kShade, kClipped | kPlain}, shaderQueue),
      pictureShaders(world.GetService<Content>(), "plain.vert", "picture.frag", kPaintDefines, {kAmount},
                     {kAmount | kClipped}, shaderQueue),
      textShaders(world.GetService<Content>(), "plain.vert", "text.frag", kPaintDefines, {kAmount},
                  {kAmount | kClipped}, shaderQueue) {}

// ---- Collecting quads ----

/// Converts a vertex to the input format of the shader plain.vert, which reads the vertex's position in the drawing
/// order from the attribute for bone indices.
MeshVertex CanvasPass::ToMeshVertex(const QuadVertex& vertex, Vec3 shaderParameters) const {
    return {
        vertex.position, shaderParameters, vertex.uv, vertex.color, {uint8_t(drawOrder), uint8_t(drawOrder >> 8)}, {}};
}

/// Adds a panel. The interior of a large panel is drawn separately with a cheaper shader. This is only possible if the
/// panel is opaque or alone in its batch, because another panel could otherwise be drawn between its edges and its
/// interior.
void CanvasPass::AddPanel(const QuadBatch& quads, bool isAloneInBatch) {
    constexpr float kLarge = 60'000;  // area in square layout units that is worth an extra draw call
    const PanelStyle& style = quads.panelStyle;
    const bool isSolid = areCanvasesCoplanar && IsSolid(quads);
    const bool shinesThrough = !IsOpaque(style) && (style.shadowSize > 0 || style.bottomEdgeHeight > 0);
    const bool isLarge = quads.panelSize.x * quads.panelSize.y > kLarge;
    isLarge && (isSolid || isAloneInBatch) && !shinesThrough ? panelPieces.Divide(quads) : panelPieces.SetWhole(quads);
    for (const QuadVertex& vertex : panelPieces.Edges()) vertices.push_back(ToMeshVertex(vertex));
    auto& interiorVertices = !isSolid                                           ? transparentInteriors
                             : PanelPieces::IsPlain(style) && !quads.clipPlanes ? plainOpaqueInteriors
                                                                                : opaqueInteriors;
    for (const QuadVertex& vertex : panelPieces.Interior()) interiorVertices.push_back(ToMeshVertex(vertex));
}

/// Adds one layer of a text: its shadow, its outline or its letters. They are drawn one after another, so that shadows
/// and outlines never cover a letter.
void CanvasPass::AddGlyphs(const QuadBatch& quads, Vec2 offset, float outlineWidth, const Color* color) {
    const Vec3 width(outlineWidth * kFieldUnit, 0, 0);
    for (size_t i = 0; i < quads.glyphs.size(); ++i) {
        const Glyph& glyph = *quads.glyphs[i];
        const Rect* cached = glyphAtlas.FindUvRect(glyph);
        const Rect area = cached ? *cached : glyphAtlas.AddGlyph(glyph);
        const QuadVertex* corner = &quads.vertices[i * 4];
        const Vec2 share = offset / ((glyph.max - glyph.min) * quads.fontSize);
        const Vec3 shift =
            (corner[3].position - corner[0].position) * share.x + (corner[1].position - corner[0].position) * share.y;
        for (int c = 0; c < 4; ++c) {
            const Color shade = color ? color->WithAlpha(color->a * corner[c].color.a) : corner[c].color;
            vertices.push_back(
                ToMeshVertex({corner[c].position + shift, area.min + area.size * corner[c].uv, shade}, width));
        }
    }
}

/// Adds missing glyphs to the atlas, but only a few per frame. Returns false if some are still missing.
bool CanvasPass::TryPrepareGlyphs(const QuadBatch& quads) {
    constexpr int kMaxPerFrame = 4;
    bool hasAll = true;
    for (const Glyph* glyph : quads.glyphs) {
        if (glyphAtlas.FindUvRect(*glyph)) continue;
        if (glyph->HasDistanceField() || gpuResources.allowsLongFrame ||
            gpuResources.statistics.rasterizedGlyphs++ < kMaxPerFrame) {
            glyphAtlas.AddGlyph(*glyph);
        } else {
            glyphAtlas.PrefetchWithPriority(*glyph);
            hasAll = false;
        }
    }
    return hasAll;
}

/// Whether the shader, texture and glyphs of the quads are ready. If not, the quads are skipped in this frame, because
/// waiting would cause a long frame.
bool CanvasPass::TryPrepare(const QuadBatch& quads) {
    if (!ShadersFor(quads).TryPrepare(DefineMaskFor(quads))) return false;
    if (quads.kind == QuadBatch::Kind::Panel) return panelShaders.TryPrepare(InteriorDefineMaskFor(quads));
    if (quads.kind == QuadBatch::Kind::Text) return TryPrepareGlyphs(quads);
    return quads.kind != QuadBatch::Kind::Picture || gpuResources.TryUpload(quads.picture);
}

void CanvasPass::AddQuads(const QuadBatch& quads, bool isAloneInBatch) {
    if (areCanvasesCoplanar) ++drawOrder;
    if (quads.kind == QuadBatch::Kind::Panel) return AddPanel(quads, isAloneInBatch);
    if (quads.kind == QuadBatch::Kind::Picture) {
        const Vec3 amount(quads.desaturation, quads.halfSizeInCornerRadii);
        for (const QuadVertex& vertex : quads.vertices) vertices.push_back(ToMeshVertex(vertex, amount));
        return;
    }
    const TextEffect& effect = quads.textEffect;
    if (effect.shadowColor.a > 0) AddGlyphs(quads, effect.shadowOffset, effect.outlineWidth, &effect.shadowColor);
    if (effect.outlineWidth > 0 && effect.outlineColor.a > 0)
        AddGlyphs(quads, Vec2(0), effect.outlineWidth, &effect.outlineColor);
    AddGlyphs(quads, Vec2(0), 0, nullptr);
}

void CanvasPass::CollectDrawCalls(std::span<const PaintedCanvas* const> canvases, const Rect* visibleArea) {
    vertices.clear();
    indices.clear();
    drawCalls.clear();
    opaqueDrawCalls.clear();
    panelUniforms.Clear();
    drawOrder = 0;
    for (const PaintedCanvas* canvas : canvases) {
        BatchQuads(*canvas, batchedQuads, visibleArea);
        ConvertBatchesToDrawCalls();
    }
    AddPanelInteriors(opaqueDrawCalls, plainOpaqueInteriors, {&kPlainPanel, 0, kPlain});
}

void CanvasPass::ConvertBatchesToDrawCalls() {
    if (gpuResources.canDeferUploads) {
        const size_t skipped =
            std::erase_if(batchedQuads, [this](const BatchedQuads& each) { return !TryPrepare(*each.quads); });
        gpuResources.hasDeferredUploads |= skipped > 0;
    }
    for (size_t i = 0; i < batchedQuads.size();) {
        const QuadBatch& first = *batchedQuads[i].quads;
        const size_t row = AddPanelUniforms(first), batch = batchedQuads[i].batchIndex;
        const bool isAloneInBatch = i + 1 == batchedQuads.size() || batchedQuads[i + 1].batchIndex != batch;
        for (; i < batchedQuads.size() && batchedQuads[i].batchIndex == batch; ++i)
            AddQuads(*batchedQuads[i].quads, isAloneInBatch);
        AddDrawCall(drawCalls, {&first, row, DefineMaskFor(first)});
        AddPanelInteriors(drawCalls, transparentInteriors, {&first, row, InteriorDefineMaskFor(first)});
        AddPanelInteriors(opaqueDrawCalls, opaqueInteriors, {&first, row, InteriorDefineMaskFor(first)});
    }
}

/// Creates a draw call from the quads that were added since the last one, if there are any.
void CanvasPass::AddDrawCall(std::vector<DrawCall>& target, DrawCall drawCall) {
    drawCall.firstIndex = uint32_t(indices.size());
    for (auto at = uint32_t(drawCall.firstIndex / 6 * 4); at < vertices.size(); at += 4) {
        indices.insert(indices.end(), {at, at + 1, at + 2, at, at + 2, at + 3});
    }
    drawCall.indexCount = uint32_t(indices.size()) - drawCall.firstIndex;
    if (drawCall.indexCount > 0) target.push_back(drawCall);
}

/// Adds a draw call for panel interiors, sorted from front to back, so that the depth test can skip covered pixels of
/// opaque panels.
void CanvasPass::AddPanelInteriors(std::vector<DrawCall>& target, std::vector<MeshVertex>& interiorVertices,
                                   const DrawCall& drawCall) {
    for (size_t end = interiorVertices.size(); end > 0; end -= 4) {
        vertices.insert(vertices.end(), interiorVertices.begin() + ptrdiff_t(end - 4),
                        interiorVertices.begin() + ptrdiff_t(end));
    }
    interiorVertices.clear();
    AddDrawCall(target, drawCall);
}

// ---- Drawing ----

size_t CanvasPass::AddPanelUniforms(const QuadBatch& quads) {
    if (quads.kind != QuadBatch::Kind::Panel) return 0;
    const PanelStyle& style = quads.panelStyle;
    const Vec2 half = quads.panelSize / 2.0f, face = half - Vec2(0, style.bottomEdgeHeight / 2);
    const float radius = std::min({style.radius, half.x, half.y}), shadow = style.radius + style.shadowSize / 2;
    const Vec2 gradient = GradientDirection(style, half);
    const Vec4 straight(gradient, 0.5f - gradient.y * style.bottomEdgeHeight / 2, GlossEnd(style, half));
    const Vec2 scale = 0.85f / face;
    const Vec4 radial(0.85f * style.gradientCenter + Vec2(0, scale.y * style.bottomEdgeHeight / 2), scale);
    const Color dark = Lerp(style.bottomColor, style.bottomEdgeColor, style.bottomEdgeColor.a);
    const size_t index = panelUniforms.AddRow();
    panelUniforms[index] = {
        {half, radius, style.slantOffset / std::max(2 * half.y, 1.0f)},
        style.hasRadialGradient ? Vec4(0, 0, 0, straight.w) : straight,
        style.hasRadialGradient ? radial : Vec4(0),
        style.topColor,
        style.middleColor,
        style.bottomColor,
        {style.borderWidth, style.topHighlightStrength, style.bottomEdgeHeight, style.glossStrength},
        style.borderColor,
        dark.WithAlpha(style.bottomColor.a),
        style.shadowColor,
        {style.shadowOffset, std::min({shadow, half.x, half.y}), 1 / std::max(1.6f * style.shadowSize, 0.01f)},
        Vec4(style.stripeStrength)};
    return index;
}

ShaderVariants& CanvasPass::ShadersFor(const QuadBatch& quads) {
    return quads.kind == QuadBatch::Kind::Panel     ? panelShaders
           : quads.kind == QuadBatch::Kind::Picture ? pictureShaders
                                                    : textShaders;
}

unsigned CanvasPass::DefineMaskFor(const QuadBatch& quads) {
    const unsigned clipped = quads.clipPlanes ? kClipped : 0;
    if (quads.kind != QuadBatch::Kind::Panel) return clipped | kAmount;
    return clipped | (quads.panelStyle.shadowSize > 0 ? kShade : 0u);
}

unsigned CanvasPass::InteriorDefineMaskFor(const QuadBatch& panel) {
    return (PanelPieces::IsPlain(panel.panelStyle) ? kPlain : kMiddle) | (panel.clipPlanes ? kClipped : 0u);
}

void CanvasPass::Draw(const DrawCall& drawCall) {
    const QuadBatch& quads = *drawCall.firstQuadBatch;
    const Shader& shader = ShadersFor(quads).GetShader(drawCall.defineMask);
    shader.Use();
    if (quads.clipPlanes) shader.SetUniform("clip", quads.clipPlanes->data(), int(quads.clipPlanes->size()));
    if (quads.kind == QuadBatch::Kind::Panel) panelUniforms.BindRow(drawCall.panelUniformRow);
    if (quads.kind == QuadBatch::Kind::Picture) gpuResources.Bind(quads.picture);
    if (quads.kind == QuadBatch::Kind::Text) glyphAtlas.Bind();
    gpuResources.Draw(drawCall.firstIndex, drawCall.indexCount);
}

/// Draws the opaque parts from front to back, so that the depth test skips covered pixels.
void CanvasPass::DrawOpaque() {
    glEnable(GL_DEPTH_TEST);
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
    glDisable(GL_BLEND);
    for (const DrawCall& batch : opaqueDrawCalls | std::views::reverse) Draw(batch);
    glEnable(GL_BLEND);
    glDepthMask(GL_FALSE);
}

void CanvasPass::SetUpScreenView(Vec2 size) const {
    Mat4 toClip = glm::ortho(0.0f, screen.size.x, 0.0f, screen.size.y);
    toClip[2] = Vec4(0);  // the depth buffer only stores the drawing order
    viewBlock.Upload(&toClip, sizeof(Mat4));
    glViewport(0, 0, int(size.x), int(size.y));
    glDisable(GL_DEPTH_TEST);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void CanvasPass::Draw(std::span<const PaintedCanvas* const> canvases, bool areCoplanar, const Rect* visibleArea) {
    areCanvasesCoplanar = areCoplanar;
    CollectDrawCalls(canvases, visibleArea);
    if (glyphAtlas.ConsumeClearedFlag()) CollectDrawCalls(canvases, visibleArea);
    if (indices.empty()) return;
    glDisable(GL_CULL_FACE);
    glDepthFunc(GL_LEQUAL);
    gpuResources.BindTransientGeometry(vertices, indices);
    panelUniforms.Upload();
    if (areCanvasesCoplanar) DrawOpaque();
    for (const DrawCall& batch : drawCalls) Draw(batch);
    if (areCanvasesCoplanar) glDepthMask(GL_TRUE);  // glClear can only clear the depth buffer while it is writable
    glDepthFunc(GL_LESS);
}

}  // namespace Corvane::Engine
