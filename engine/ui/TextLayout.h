#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/content/Font.h"

namespace Corvane::Engine {

enum class Align { Left, Center, Right };
enum class AlignY { Top, Middle, Bottom };

/// Returns 0 for left, 0.5 for centre and 1 for right alignment.
constexpr float AlignmentFactor(Align align) { return float(align) / 2; }

/// All settings that affect the layout of a text.
struct TextSettings {
    float size = 32;
    FontStyle fontStyle = FontStyle::Regular;
    Align align = Align::Left;
    Vec2 availableSize{0};  ///< lines wrap at this width, or only at explicit line breaks if the width is 0
    bool wraps = true;
    float minFontSize = 0;  ///< the text shrinks down to this until it fits without splitting words; 0: never
    float lineSpacing = 1;
    bool ignoresTags = false;  ///< tags are shown as text
    bool isUppercase = false;
    std::string language = {};  ///< for the conversion to capital letters
    bool operator==(const TextSettings&) const = default;
};

/// The result of LayOutText(): the glyphs and their positions. x is relative to the line's left end, middle or right
/// end, depending on the alignment. y is 0 at the top and negative below.
struct TextLayout {
    struct PositionedGlyph {
        const Glyph* glyph;
        const Font* font;
        Vec2 position;  ///< on the baseline
        float fontSize;
        Color color;
        bool isColorFromTag;
    };
    std::vector<PositionedGlyph> glyphs;
    std::vector<Vec2> cursorPositions;  ///< before each character, and after the last one
    Vec2 size{0};
    float fontScale = 1;  ///< below 1 if the text was shrunk
    int lineCount = 0;
};

/// Lays out a text with the tags <b>, <size=n> and <color=name|#RRGGBB|#RRGGBBAA>. Unknown tags are displayed as text.
void LayOutText(std::string_view text, const TextSettings& settings, TextLayout& layout);
Vec2 MeasureText(std::string_view text, const TextSettings& settings);

}  // namespace Corvane::Engine
