#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/content/Font.h"

namespace Corvane::Engine {

enum class Align { Left, Center, Right };
enum class AlignY { Top, Middle, Bottom };

/// Where the middle of a range lies that is aligned so: 0, a half or 1.
constexpr float ShareOf(Align align) { return float(align) / 2; }

/// All that decides where letters stand, besides the text.
struct TextSettings {
    float size = 32;
    FontStyle font = FontStyle::Regular;
    Align align = Align::Left;
    Vec2 room{0};  ///< lines break at its width; without one, only where the text says so
    bool wraps = true;
    float smallest = 0;  ///< shrinks down to this until all fits into the room without cutting words; 0: never
    float lineSpacing = 1;
    bool isPlain = false;  ///< no tags
    bool capitals = false;
    std::string language = {};  ///< whose capitals they are
    bool operator==(const TextSettings&) const = default;
};

/// Letters in their places. x runs from the left ends, the middles or the right ends of the lines, as they are aligned;
/// y goes down from 0 at the top into negative numbers.
struct TextLayout {
    struct Letter {
        const Glyph* glyph;
        const Font* font;
        Vec2 at;  ///< on the line that letters stand on
        float size;
        Color color;
        bool hasColor;
    };
    std::vector<Letter> letters;
    std::vector<Vec2> cursors;  ///< before each character, and behind the last one
    Vec2 size{0};
    float scale = 1;  ///< by which it shrank
    int lines = 0;
};

/// Tags: <b>, <size=n>, <color=name|#RRGGBB|#RRGGBBAA>, each with its end. Anything else is text.
void LayOut(std::string_view text, const TextSettings& settings, TextLayout& layout);
/// The size alone.
Vec2 Measure(std::string_view text, const TextSettings& settings);

}  // namespace Corvane::Engine
