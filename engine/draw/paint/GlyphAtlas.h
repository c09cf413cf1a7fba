#pragma once

#include <unordered_map>

#include "engine/base/ThreadPool.h"
#include "engine/content/Font.h"

namespace Corvane::Engine {

/// A texture that caches the distance fields of all glyphs that have been used.
class GlyphAtlas {
public:
    /// `size` is the width and height of the texture in pixels.
    explicit GlyphAtlas(ThreadPool& threadPool, int size = 2048);
    ~GlyphAtlas();
    GlyphAtlas(const GlyphAtlas&) = delete;
    GlyphAtlas& operator=(const GlyphAtlas&) = delete;

    /// Generates a glyph in advance on a worker thread, so that no frame has to generate many glyphs at once.
    void Prefetch(const Glyph& glyph);
    /// Like Prefetch(), but with higher priority, for glyphs that are needed in the current frame.
    void PrefetchWithPriority(const Glyph& glyph);
    /// The rectangle of a glyph in texture coordinates, or nullptr if it isn't in the atlas yet.
    const Rect* FindUvRect(const Glyph& glyph) const;
    const Rect& AddGlyph(const Glyph& glyph);
    /// Whether the atlas was full and has been cleared since the last call. If so, all rectangles returned earlier
    /// are invalid.
    bool ConsumeClearedFlag() { return std::exchange(wasCleared, false); }
    void Bind() const;

private:
    ThreadPool& threadPool;
    const int size;
    unsigned texture = 0;
    int nextX = 0, nextY = 0, rowHeight = 0;
    bool wasCleared = false;
    std::unordered_map<const Glyph*, Rect> glyphUvRects;
    std::unordered_map<const Glyph*, std::shared_ptr<ThreadPool::Job>> pendingJobs;
};

}  // namespace Corvane::Engine
