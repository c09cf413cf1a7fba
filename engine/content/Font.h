#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>
#include <unordered_map>
#include <vector>

#include "engine/base/Math.h"
#include "engine/content/Content.h"
#include "engine/content/GlyphOutline.h"

namespace Corvane::Engine {

enum class FontStyle { Regular, Bold, BoldItalic };

/// A glyph of a font. All metrics are for font size 1 and have to be multiplied by the text size. The y axis points up
/// from the baseline.
struct Glyph {
    float advance = 0;
    Vec2 min{0}, max{0};        ///< bounds, including the margin of the distance field
    int width = 0, height = 0;  ///< size of the distance field in pixels
    GlyphOutline outline;       ///< in distance field pixels, with y pointing down; empty for a space

    /// The glyph's signed distance field, top row first. The value is 128 on the outline and higher inside. Computed on
    /// the first call. Thread-safe.
    const std::vector<uint8_t>& DistanceField() const;
    /// Whether the distance field has already been computed.
    bool HasDistanceField() const { return outline.IsEmpty() || isDistanceFieldComputed; }

private:
    mutable std::once_flag distanceFieldOnce;
    mutable std::vector<uint8_t> distanceField;
    mutable std::atomic<bool> isDistanceFieldComputed = false;
};

/// One style of the game's typeface, e.g. bold. Text is measured on the CPU, so that its layout is the same with and
/// without rendering.
class Font {
public:
    explicit Font(const std::string& file);
    ~Font();

    float ascent = 0, descent = 0, lineHeight = 0;     ///< at font size 1; `descent` is negative
    static constexpr int kDistanceFieldFontSize = 48;  ///< font size of distance fields, in pixels
    static constexpr int kDistanceFieldMargin = 6;     ///< margin of distance fields around the outline, in pixels

    bool HasGlyph(char32_t codePoint) const;
    /// The glyph of a character, or the font's placeholder glyph if the character is missing.
    const Glyph& GetGlyph(char32_t codePoint) const;
    /// The kerning between two characters at font size 1, i.e. how much the space between them changes. Usually 0 or
    /// slightly negative.
    float Kerning(char32_t left, char32_t right) const;

private:
    struct Face;
    std::unique_ptr<Face> face;
    mutable std::unordered_map<char32_t, std::unique_ptr<Glyph>> glyphs;
    mutable std::unordered_map<uint64_t, float> kernings;  // by pair of characters
};

/// All font styles. Each style is loaded on first use.
class FontCache {
public:
    explicit FontCache(World& world) : content(world.GetService<Content>()), threadPool(world.threadPool) {}
    const Font& GetFont(FontStyle style);
    /// Starts loading a style on a worker thread, so that the first call of GetFont doesn't block for long.
    void Preload(FontStyle style);

private:
    struct FontEntry {
        const Font* font = nullptr;                // the font; nullptr until the first call of GetFont
        std::shared_ptr<ThreadPool::Job> loadJob;  // the job that loads the font; nullptr until it starts
        // Set by the worker.
        std::shared_ptr<std::unique_ptr<Font>> loadedFont = std::make_shared<std::unique_ptr<Font>>();
    };
    Content& content;
    ThreadPool& threadPool;
    std::array<FontEntry, 3> fonts;
};

}  // namespace Corvane::Engine
