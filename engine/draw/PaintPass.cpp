#include "engine/draw/PaintPass.h"

#include <GLES3/gl3.h>

namespace Corvane::Engine {

namespace {
constexpr int kLettersSize = 2048;
constexpr Vec4 kNoClip[4] = {{0, 0, 0, 1}, {0, 0, 0, 1}, {0, 0, 0, 1}, {0, 0, 0, 1}};
}  // namespace

PaintPass::PaintPass(World& world, GpuStore& store, DrawStatistics& statistics)
    : store(store),
      statistics(statistics),
      panel(world.Use<Content>(), "plain.vert", "panel.frag"),
      picture(world.Use<Content>(), "plain.vert", "picture.frag"),
      text(world.Use<Content>(), "plain.vert", "text.frag") {
    glGenTextures(1, &letters);
    glBindTexture(GL_TEXTURE_2D, letters);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, kLettersSize, kLettersSize);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
}

PaintPass::~PaintPass() { glDeleteTextures(1, &letters); }

const PaintPass::Place& PaintPass::Find(const Glyph& glyph) {
    const auto known = places.find(&glyph);
    if (known != places.end()) return known->second;
    if (nextX + glyph.width + 1 > kLettersSize) {
        nextX = 0;
        nextY += rowHeight + 1;
        rowHeight = 0;
    }
    if (nextY + glyph.height + 1 > kLettersSize) {  // full: begin anew with the letters that are still in use
        places.clear();
        nextX = nextY = rowHeight = 0;
    }
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, letters);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, nextX, nextY, glyph.width, glyph.height, GL_RED, GL_UNSIGNED_BYTE, glyph.distances.data());
    const Place place{Vec2(nextX, nextY) / float(kLettersSize), Vec2(glyph.width, glyph.height) / float(kLettersSize)};
    nextX += glyph.width + 1;
    rowHeight = std::max(rowHeight, glyph.height);
    return places[&glyph] = place;
}

void PaintPass::AddQuads(const PaintQuads& quads) {
    for (const PaintVertex& vertex : quads.vertices) vertices.push_back({vertex.position, kUp, vertex.uv, vertex.color, {}, {}});
}

void PaintPass::AddLetters(const PaintQuads& quads) {
    const TextEffect& effect = quads.effect;
    const bool hasShadow = effect.shadowColor.a > 0;
    for (const bool isShadow : {true, false}) {
        if (isShadow && !hasShadow) continue;
        for (size_t i = 0; i < quads.glyphs.size(); ++i) {
            const Glyph& glyph = *quads.glyphs[i];
            const Place& place = Find(glyph);
            const PaintVertex* corner = &quads.vertices[i * 4];
            Vec3 offset(0);
            if (isShadow) {
                const Vec2 size = (glyph.max - glyph.min) * quads.textSize;
                offset = (corner[3].position - corner[0].position) * (effect.shadowOffset.x / size.x) +
                         (corner[1].position - corner[0].position) * (effect.shadowOffset.y / size.y);
            }
            for (int c = 0; c < 4; ++c) {
                Color color = corner[c].color;
                if (isShadow) color = effect.shadowColor.WithAlpha(effect.shadowColor.a * color.a);
                vertices.push_back({corner[c].position + offset, kUp, place.min + place.size * corner[c].uv, color, {}, {}});
            }
        }
    }
}

void PaintPass::SetPanel(const PaintQuads& quads) const {
    const PanelStyle& style = quads.panel;
    panel.Set("halfSize", quads.panelSize / 2.0f);
    panel.Set("top", style.top);
    panel.Set("middle", style.middle);
    panel.Set("bottom", style.bottom);
    panel.Set("shape", Vec4(Radians(style.angle), style.isRadial, style.radius, style.slant));
    panel.Set("edge", Vec4(style.line, style.light, style.lip, style.gloss));
    panel.Set("lineColor", style.lineColor);
    panel.Set("lipColor", style.lipColor);
    panel.Set("shadowColor", style.shadowColor);
    panel.Set("shade", Vec4(style.shadow, style.shadowOffset, style.bands));
}

void PaintPass::Draw(const CanvasPaint& canvas, const Mat4& viewProjection) {
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    (canvas.camera || canvas.isInWorld ? glEnable : glDisable)(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(GL_FALSE);

    // All vertices of the canvas go over at once; each group of quads is a stretch of them.
    vertices.clear();
    indices.clear();
    stretches.clear();
    for (const PaintQuads& quads : canvas.quads) {
        const size_t first = vertices.size();
        quads.kind == PaintQuads::Kind::Text ? AddLetters(quads) : AddQuads(quads);
        const size_t begin = indices.size();
        for (auto at = uint32_t(first); at < vertices.size(); at += 4) {
            indices.insert(indices.end(), {at, at + 1, at + 2, at, at + 2, at + 3});
        }
        stretches.emplace_back(begin, indices.size() - begin);
    }
    if (indices.empty()) return;
    store.BindStream(vertices, indices);

    const Shader* used = nullptr;
    for (size_t i = 0; i < canvas.quads.size(); ++i) {
        const PaintQuads& quads = canvas.quads[i];
        if (stretches[i].second == 0) continue;
        const Shader& shader = quads.kind == PaintQuads::Kind::Panel ? panel : quads.kind == PaintQuads::Kind::Picture ? picture : text;
        if (used != &shader) {
            used = &shader;
            shader.Use();
            shader.Set("viewProjection", viewProjection);
            shader.Set("picture", 0);
        }
        shader.Set("clip", quads.clip ? quads.clip->data() : kNoClip, 4);
        if (quads.kind == PaintQuads::Kind::Panel) {
            SetPanel(quads);
        } else if (quads.kind == PaintQuads::Kind::Picture) {
            store.Bind(quads.picture, 0);
        } else {
            glActiveTexture(GL_TEXTURE0);
            glBindTexture(GL_TEXTURE_2D, letters);
            shader.Set("outlineColor", quads.effect.outlineColor);
            shader.Set("outline", quads.effect.outline * Font::kFieldSize / (2.0f * Font::kFieldSpread));
        }
        const auto* offset = reinterpret_cast<const void*>(stretches[i].first * 4);
        glDrawElements(GL_TRIANGLES, GLsizei(stretches[i].second), GL_UNSIGNED_INT, offset);
        ++statistics.drawCalls;
        statistics.triangles += int(stretches[i].second / 3);
    }
    glDepthMask(GL_TRUE);
    glDepthFunc(GL_LESS);
}

}  // namespace Corvane::Engine
