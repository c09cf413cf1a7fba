/*
 * Turns the quads of canvases into one stream of vertices and indices and draws it batch by batch.
 * Draw gathers first: each list is grouped by PutTogether, quads that aren't ready are dropped if
 * the store is patient, and the rest become vertices, with a row of values for each batch of
 * panels. Then the stream and the rows are sent, and each batch chooses its shader and draws its
 * range of indices. Batches point to quads of the canvases, which must therefore stay in place
 * until Draw returns.
 */
#include "engine/draw/PaintPass.h"

#include <GLES3/gl3.h>

namespace Corvane::Engine {

namespace {

/// Bits of the shaders' keys, in the order of the names below.
constexpr unsigned kClipped = 1, kShade = 2, kAmount = 4;
const std::vector<std::string> kPaintForms = {"CLIPPED", "SHADE", "AMOUNT"};

constexpr float kFieldUnit = float(Font::kFieldSize) / (2 * Font::kFieldSpread);  ///< of a distance field, for size 1

/// Divided by its length, so that a step along all of it is 1.
Vec2 WayOfGradient(const PanelStyle& style, Vec2 half) {
    const Vec2 way{std::sin(Radians(style.angle)), -std::cos(Radians(style.angle))};
    // The divisor is how far the panel extends along the direction. With a half size of (50, 20),
    // no lip and an angle of 0, the direction is (0, -1) and the result (0, -1/40), which makes 1
    // over the height of 40.
    return way / (2 * glm::dot(glm::abs(way), half - Vec2(0, style.lip / 2)));
}

/// How far what follows the edges of a panel reaches inwards.
Vec2 WidthOfEdges(const PanelStyle& style) {
    constexpr float kLight = 3, kPixels = 4, kCorner = 0.3f;  // of a corner's radius: so far its arc comes in
    float width = std::max(style.line, kLight), radius = style.radius;
    const bool isOpaque = std::min({style.top.a, style.middle.a, style.bottom.a}) >= 1;
    if (!isOpaque && style.lip > 0) return Vec2(std::numeric_limits<float>::max());  // it shines through everywhere
    if (!isOpaque && style.shadow > 0) {
        width += 0.6f * style.shadow + glm::length(style.shadowOffset);
        radius += style.shadow / 2;
    }
    // An opaque panel with a line of 1, a radius of 10 and neither slant nor lip gets 3 + 4 + 0.3
    // * 10 = 10 on both axes.
    width += kPixels + kCorner * radius;
    return {width + std::abs(style.slant) / 2, width + style.lip};
}

}  // namespace

// The two lists of each shader together hold just the forms that FormOf can return, so a new
// combination there belongs here as well.
PaintPass::PaintPass(World& world, GpuStore& store, Preparations& later)
    : store(store),
      letters(world.workers),
      panels(world.Use<Content>(), "plain.vert", "panel.frag", kPaintForms, {0, kShade}, {kClipped, kClipped | kShade},
             later),
      pictures(world.Use<Content>(), "plain.vert", "picture.frag", kPaintForms, {kAmount}, {kAmount | kClipped}, later),
      texts(world.Use<Content>(), "plain.vert", "text.frag", kPaintForms, {kAmount}, {kAmount | kClipped}, later) {}

// ---- What there is to draw ----

void PaintPass::AddQuads(const PaintQuads& quads) {
    // AreAlike doesn't compare these values, so quads of one batch may differ in them. That's why
    // each vertex carries them.
    const Vec3 amount(quads.gray, quads.rounded);
    for (const PaintVertex& vertex : quads.vertices)
        vertices.push_back({vertex.position, amount, vertex.uv, vertex.color, {}, {}});
}

/// One layer of letters: all shadows and outlines lie below all letters.
void PaintPass::AddLetters(const PaintQuads& quads, Vec2 offset, float swell, const Color* color) {
    const Vec3 width(swell * kFieldUnit, 0, 0);
    for (size_t i = 0; i < quads.glyphs.size(); ++i) {
        const Glyph& glyph = *quads.glyphs[i];
        const Area* known = letters.Find(glyph);
        const Area place = known ? *known : letters.Add(glyph);
        const PaintVertex* corner = &quads.vertices[i * 4];
        // The offset as a share of the quad's sides, so that it follows turned letters. A letter
        // 0.5 wide at size 40 is 20 wide, and an offset of 2 is a tenth of that side.
        const Vec2 share = offset / ((glyph.max - glyph.min) * quads.textSize);
        const Vec3 aside =
            (corner[3].position - corner[0].position) * share.x + (corner[1].position - corner[0].position) * share.y;
        for (int c = 0; c < 4; ++c) {
            // The corner's alpha counts here too, so that shadows and outlines fade along with the
            // text.
            const Color shade = color ? color->WithAlpha(color->a * corner[c].color.a) : corner[c].color;
            vertices.push_back(
                {corner[c].position + aside, width, place.min + place.size * corner[c].uv, shade, {}, {}});
        }
    }
}

/// False if some are still to be drawn, and this picture of the screen has already drawn as many as it may.
bool PaintPass::HasLetters(const PaintQuads& quads) {
    constexpr int kMost = 4;
    bool hasAll = true;
    for (const Glyph* glyph : quads.glyphs) {
        if (letters.Find(*glyph)) continue;
        if (glyph->HasField() || store.statistics.drawnLetters++ < kMost) {
            letters.Add(*glyph);
        } else {
            // The loop goes on after a failure, so that all missing letters are asked for at once.
            letters.Expect(*glyph);
            hasAll = false;
        }
    }
    return hasAll;
}

/// What isn't ready is left out for a moment, rather than that everything stumbles.
bool PaintPass::IsReady(const PaintQuads& quads) {
    const auto [forms, form] = FormOf(quads);
    if (!forms.IsReady(form)) return false;
    if (quads.kind == PaintQuads::Kind::Text) return HasLetters(quads);
    return quads.kind != PaintQuads::Kind::Picture || store.Prepare(quads.picture);
}

void PaintPass::Add(const PaintQuads& quads) {
    if (quads.kind != PaintQuads::Kind::Text) return AddQuads(quads);
    const TextEffect& effect = quads.effect;
    // The shadow is swollen by the outline's width, so that it matches the outlined letter.
    if (effect.shadowColor.a > 0) AddLetters(quads, effect.shadowOffset, effect.outline, &effect.shadowColor);
    if (effect.outline > 0) AddLetters(quads, Vec2(0), effect.outline, &effect.outlineColor);
    AddLetters(quads, Vec2(0), 0, nullptr);
}

void PaintPass::Gather(std::span<const CanvasPaint* const> canvases) {
    vertices.clear();
    indices.clear();
    batches.clear();
    rows.Clear();
    // Lists are grouped one at a time, so nothing moves from one canvas to another and their order
    // holds.
    for (const CanvasPaint* canvas : canvases) Gather(canvas->quads);
}

void PaintPass::Gather(const PaintList& list) {
    PutTogether(list, order);
    if (store.isPatient) {
        const size_t late = std::erase_if(order, [this](const PlacedQuads& each) { return !IsReady(*each.quads); });
        store.isWaiting |= late > 0;
    }
    for (size_t i = 0; i < order.size(); ++i) {
        auto at = uint32_t(vertices.size());
        Add(*order[i].quads);
        // After quads were dropped, batch numbers may have gaps, so only a change counts. The
        // first quads stand for the whole batch, since alike panels can share one row.
        if (i == 0 || order[i].batch != order[i - 1].batch)
            batches.push_back({order[i].quads, uint32_t(indices.size()), 0, AddRow(*order[i].quads)});
        // Vertices must come in fours, in order around the quad. For `at` = 8 the triangles are 8,
        // 9, 10 and 8, 10, 11.
        for (; at < vertices.size(); at += 4) indices.insert(indices.end(), {at, at + 1, at + 2, at, at + 2, at + 3});
        batches.back().count = uint32_t(indices.size()) - batches.back().first;
    }
}

// ---- Drawing ----

size_t PaintPass::AddRow(const PaintQuads& quads) {
    if (quads.kind != PaintQuads::Kind::Panel) return 0;
    const PanelStyle& style = quads.panel;
    const Vec2 half = quads.panelSize / 2.0f;
    const size_t row = rows.Add();
    rows[row] = {half,
                 style.center,
                 style.top,
                 style.middle,
                 style.bottom,
                 style.isRadial ? Vec2(0) : WayOfGradient(style, half),
                 half - WidthOfEdges(style),
                 {style.radius, style.slant, 0, 0},
                 {style.line, style.light, style.lip, style.gloss},
                 style.lineColor,
                 style.lipColor,
                 style.shadowColor,
                 {style.shadow, style.shadowOffset, style.bands}};
    return row;
}

/// The shader that draws quads, and which form of it.
std::pair<ShaderForms&, unsigned> PaintPass::FormOf(const PaintQuads& quads) {
    const unsigned clipped = quads.clip ? kClipped : 0;
    switch (quads.kind) {
        case PaintQuads::Kind::Panel:
            return {panels, clipped | (quads.panel.shadow > 0 ? kShade : 0u)};
        case PaintQuads::Kind::Picture:
            return {pictures, clipped | kAmount};
        case PaintQuads::Kind::Text:
            break;
    }
    return {texts, clipped | kAmount};
}

void PaintPass::Prepare(const Batch& batch) {
    const PaintQuads& quads = *batch.like;
    const auto [forms, form] = FormOf(quads);
    const Shader& shader = forms.Get(form);
    shader.Use();
    if (quads.clip) shader.Set("clip", quads.clip->data(), int(quads.clip->size()));
    switch (quads.kind) {
        case PaintQuads::Kind::Panel:
            return rows.Choose(batch.row);
        case PaintQuads::Kind::Picture:
            store.Bind(quads.picture);
            return;
        case PaintQuads::Kind::Text:
            return letters.Bind();
    }
}

void PaintPass::Draw(std::span<const CanvasPaint* const> canvases) {
    Gather(canvases);
    // Adding letters can move others in the atlas, and vertices written before that hold old
    // places. So everything is gathered once more.
    if (letters.HasMoved()) Gather(canvases);
    if (batches.empty()) return;
    glDisable(GL_CULL_FACE);
    // Quads at equal depth must pass the test to be drawn over earlier ones.
    glDepthFunc(GL_LEQUAL);
    store.BindStream(vertices, indices);
    rows.Send();
    for (const Batch& batch : batches) {
        Prepare(batch);
        store.Draw(batch.first, batch.count);
    }
    glDepthFunc(GL_LESS);
}

}  // namespace Corvane::Engine
