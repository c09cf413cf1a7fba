#include "engine/draw/paint/LetterAtlas.h"

#include <GLES3/gl3.h>

namespace Corvane::Engine {

namespace {
constexpr int kAtlasSize = 2048;
constexpr int kGap = 1;
}  // namespace

LetterAtlas::LetterAtlas(Workers& workers) : workers(workers) {
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, kAtlasSize, kAtlasSize);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
}

LetterAtlas::~LetterAtlas() { glDeleteTextures(1, &texture); }

void LetterAtlas::Bind() const { glBindTexture(GL_TEXTURE_2D, texture); }

void LetterAtlas::Expect(const Glyph& glyph) {
    if (glyph.outline.IsEmpty() || places.contains(&glyph) || expected.contains(&glyph)) return;
    expected[&glyph] = workers.Begin([&glyph] { glyph.Field(); }, true);
}

void LetterAtlas::Await(const Glyph& glyph) {
    Expect(glyph);
    workers.Prefer(*expected.at(&glyph));
}

const Area* LetterAtlas::Find(const Glyph& glyph) const {
    const auto known = places.find(&glyph);
    return known == places.end() ? nullptr : &known->second;
}

const Area& LetterAtlas::Add(const Glyph& glyph) {
    if (nextX + glyph.width > kAtlasSize) {
        nextX = 0;
        nextY += rowHeight + kGap;
        rowHeight = 0;
    }
    if (nextY + glyph.height > kAtlasSize) {
        places.clear();
        nextX = nextY = rowHeight = 0;
        hasMoved = true;
    }
    if (const auto drawing = expected.extract(&glyph)) workers.Finish(*drawing.mapped());
    Bind();
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, nextX, nextY, glyph.width, glyph.height, GL_RED, GL_UNSIGNED_BYTE,
                    glyph.Field().data());
    const Area place{Vec2(nextX, nextY) / float(kAtlasSize), Vec2(glyph.width, glyph.height) / float(kAtlasSize)};
    nextX += glyph.width + kGap;
    rowHeight = std::max(rowHeight, glyph.height);
    return places[&glyph] = place;
}

}  // namespace Corvane::Engine
