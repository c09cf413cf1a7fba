#include "engine/draw/paint/GlyphAtlas.h"

#include <GLES3/gl3.h>

namespace Corvane::Engine {

namespace {

constexpr int kFrame = 1;  // pixels around a glyph, shared with its neighbours

/// Adds an empty border to a glyph, because the GPU also samples the pixels beside it. These may be left from an
/// earlier glyph.
std::vector<uint8_t> Framed(const Glyph& glyph) {
    const int width = glyph.width + 2 * kFrame, height = glyph.height + 2 * kFrame;
    std::vector<uint8_t> framed(size_t(width * height));
    for (int y = 0; y < glyph.height; ++y)
        std::copy_n(&glyph.Field()[size_t(y * glyph.width)], glyph.width,
                    &framed[size_t((y + kFrame) * width + kFrame)]);
    return framed;
}

}  // namespace

GlyphAtlas::GlyphAtlas(Workers& workers, int size) : workers(workers), size(size) {
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, size, size);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
}

GlyphAtlas::~GlyphAtlas() { glDeleteTextures(1, &texture); }

void GlyphAtlas::Bind() const { glBindTexture(GL_TEXTURE_2D, texture); }

void GlyphAtlas::Expect(const Glyph& glyph) {
    if (glyph.outline.IsEmpty() || places.contains(&glyph) || expected.contains(&glyph)) return;
    expected[&glyph] = workers.Begin([&glyph] { glyph.Field(); }, true);
}

void GlyphAtlas::Await(const Glyph& glyph) {
    Expect(glyph);
    workers.Prefer(*expected.at(&glyph));
}

const Area* GlyphAtlas::Find(const Glyph& glyph) const {
    const auto known = places.find(&glyph);
    return known == places.end() ? nullptr : &known->second;
}

const Area& GlyphAtlas::Add(const Glyph& glyph) {
    const int width = glyph.width + 2 * kFrame, height = glyph.height + 2 * kFrame;
    if (nextX + width > size) {
        nextX = 0;
        nextY += rowHeight - kFrame;
        rowHeight = 0;
    }
    if (nextY + height > size) {
        places.clear();
        nextX = nextY = rowHeight = 0;
        hasMoved = true;
    }
    if (const auto drawing = expected.extract(&glyph)) workers.Finish(*drawing.mapped());
    Bind();
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, nextX, nextY, width, height, GL_RED, GL_UNSIGNED_BYTE, Framed(glyph).data());
    const Area place{Vec2(nextX + kFrame, nextY + kFrame) / float(size), Vec2(glyph.width, glyph.height) / float(size)};
    nextX += width - kFrame;
    rowHeight = std::max(rowHeight, height);
    return places[&glyph] = place;
}

}  // namespace Corvane::Engine
