/*
 * Packs glyph distance fields into one single-channel texture, left to right in rows, and
 * remembers where each glyph lies. Prefetching submits the distance field as a job to the thread
 * pool, and adding the glyph later finishes that job before uploading the pixels. When no row is
 * left, the whole atlas starts over.
 */
#include "engine/draw/paint/GlyphAtlas.h"

#include <GLES3/gl3.h>

namespace Corvane::Engine {

namespace {

constexpr int kBorder = 1;  // pixels around a glyph, shared with its neighbours

/// A glyph's distance field with an empty border. The border is needed because the GPU also samples neighbouring
/// pixels, which may still contain an earlier glyph.
std::vector<uint8_t> WithBorder(const Glyph& glyph) {
    const int width = glyph.width + 2 * kBorder, height = glyph.height + 2 * kBorder;
    std::vector<uint8_t> pixels(size_t(width * height));
    for (int y = 0; y < glyph.height; ++y)
        std::copy_n(&glyph.DistanceField()[size_t(y * glyph.width)], glyph.width,
                    &pixels[size_t((y + kBorder) * width + kBorder)]);
    return pixels;
}

}  // namespace

GlyphAtlas::GlyphAtlas(ThreadPool& threadPool, int size) : threadPool(threadPool), size(size) {
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, size, size);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
}

GlyphAtlas::~GlyphAtlas() { glDeleteTextures(1, &texture); }

void GlyphAtlas::Bind() const { glBindTexture(GL_TEXTURE_2D, texture); }

void GlyphAtlas::Prefetch(const Glyph& glyph) {
    // The job keeps a reference to the glyph, so the glyph must outlive it.
    if (glyph.outline.IsEmpty() || glyphUvRects.contains(&glyph) || pendingJobs.contains(&glyph)) return;
    pendingJobs[&glyph] = threadPool.Submit([&glyph] { glyph.DistanceField(); }, true);
}

void GlyphAtlas::PrefetchWithPriority(const Glyph& glyph) {
    Prefetch(glyph);
    // `at` throws without a pending job, so the glyph must have an outline and not be in the atlas
    // yet.
    threadPool.Prioritize(*pendingJobs.at(&glyph));
}

const Rect* GlyphAtlas::FindUvRect(const Glyph& glyph) const {
    const auto found = glyphUvRects.find(&glyph);
    return found == glyphUvRects.end() ? nullptr : &found->second;
}

const Rect& GlyphAtlas::AddGlyph(const Glyph& glyph) {
    const int width = glyph.width + 2 * kBorder, height = glyph.height + 2 * kBorder;
    if (nextX + width > size) {
        nextX = 0;
        // Rows overlap by one border: after a glyph 20 pixels high, whose box is 22, the next row
        // starts 21 pixels lower.
        nextY += rowHeight - kBorder;
        rowHeight = 0;
    }
    if (nextY + height > size) {
        // Invalidates all UV rectangles handed out so far, including pointers from FindUvRect().
        glyphUvRects.clear();
        nextX = nextY = rowHeight = 0;
        wasCleared = true;
    }
    if (const auto job = pendingJobs.extract(&glyph)) threadPool.Finish(*job.mapped());
    Bind();
    // Rows are tightly packed bytes, while the default alignment of 4 would skew widths such as
    // 13.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, nextX, nextY, width, height, GL_RED, GL_UNSIGNED_BYTE, WithBorder(glyph).data());
    // Leaves out the border, so the first glyph in an atlas of size 1024 starts at 1/1024.
    const Rect area{Vec2(nextX + kBorder, nextY + kBorder) / float(size),
                    Vec2(glyph.width, glyph.height) / float(size)};
    nextX += width - kBorder;
    rowHeight = std::max(rowHeight, height);
    return glyphUvRects[&glyph] = area;
}

}  // namespace Corvane::Engine
