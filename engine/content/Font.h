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
#include "engine/content/Outline.h"

namespace Corvane::Engine {

enum class FontStyle { Regular, Bold, BoldItalic };

/// A glyph at size 1: multiply by the size of the text. y goes up from the line that letters stand on.
struct Glyph {
    float advance = 0;
    Vec2 min{0}, max{0};        ///< what it covers, with the margin of its distance field
    int width = 0, height = 0;  ///< pixels of its distance field
    Outline outline;            ///< in those pixels, y from the top down; empty for a space

    /// Distances to the outline, from the top row down: 128 on it, more inside. Whoever needs them first works them
    /// out, on any thread.
    const std::vector<uint8_t>& Field() const;
    /// True if that is done, or takes no time.
    bool HasField() const { return outline.IsEmpty() || isKnown; }

private:
    mutable std::once_flag once;
    mutable std::vector<uint8_t> field;
    mutable std::atomic<bool> isKnown = false;
};

/// One face of the game's typeface. Measures on the processor, so that every run places texts the same.
class Font {
public:
    explicit Font(const std::string& file);
    ~Font();

    float ascent = 0, descent = 0, lineHeight = 0;  ///< at size 1; the descent is below 0
    static constexpr int kFieldSize = 48;           ///< pixels of a distance field for size 1
    static constexpr int kFieldSpread = 6;          ///< pixels from the outline to the end of the field

    bool Has(char32_t codePoint) const;
    /// Characters that the font lacks show as its box.
    const Glyph& Get(char32_t codePoint) const;
    /// What to add to the advance of a character that stands before another one; mostly 0 or a little below.
    float Kerning(char32_t left, char32_t right) const;

private:
    struct Face;
    std::unique_ptr<Face> face;
    mutable std::unordered_map<char32_t, std::unique_ptr<Glyph>> glyphs;
    mutable std::unordered_map<uint64_t, float> kernings;  // by both characters
};

/// The typeface, loaded at first use.
class Fonts {
public:
    explicit Fonts(World& world) : content(world.Use<Content>()), workers(world.workers) {}
    const Font& Get(FontStyle style);
    /// Lets a worker load one that will be needed: that takes long.
    void Expect(FontStyle style);

private:
    struct Known {
        const Font* font = nullptr;             // none before somebody needed it
        std::shared_ptr<Workers::Job> loading;  // none before it was expected
        std::shared_ptr<std::unique_ptr<Font>> made = std::make_shared<std::unique_ptr<Font>>();  // by the worker
    };
    Content& content;
    Workers& workers;
    std::array<Known, 3> fonts;
};

}  // namespace Corvane::Engine
