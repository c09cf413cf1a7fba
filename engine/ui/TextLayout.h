#pragma once

#include <string>
#include <vector>

#include "engine/content/Font.h"

namespace Corvane::Engine {

enum class Align { Left, Center, Right };
enum class AlignY { Top, Middle, Bottom };

/// All that decides where letters stand.
struct TextSettings {
    std::string text;
    float size = 32;
    FontStyle font = FontStyle::Regular;
    Align align = Align::Left;
    float width = 0;  ///< lines break here; 0: only where the text says so
    float lineSpacing = 1;
    bool isPlain = false;  ///< no tags
    bool capitals = false;
    bool operator==(const TextSettings&) const = default;
};

/// Letters in their places, from the upper left corner of the text; y goes down into negative numbers.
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
    int lines = 0;
};

/// Tags: <b>, <i>, <size=n>, <color=name|#RRGGBB|#RRGGBBAA>, each with its end. Anything else is text.
void LayOut(const TextSettings& settings, TextLayout& layout);

}  // namespace Corvane::Engine
