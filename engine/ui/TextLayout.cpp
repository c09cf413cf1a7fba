/*
 * Turns a marked-up string into positioned glyphs or just a size. Typeset() runs the steps in
 * their required order: ParseText() resolves tags into one styled character per code point, and
 * BreakLines() splits these into lines, repeatedly at smaller scales if the text has to shrink.
 * PlaceLetters() then computes the positions, while measuring stops at the size. All steps share
 * the typesetter's members, so a result lasts only until the next text is typeset.
 */
#include "engine/ui/TextLayout.h"

#include "engine/base/Text.h"
#include "engine/scene/Type.h"
#include "engine/ui/Tags.h"

namespace Corvane::Engine {

namespace {

// The formatting in effect at one point of the text. Each open tag has its own copy, so closing a
// tag restores the previous one.
struct Style {
    FontStyle font;
    float size;
    Color color;
    bool hasColor;
};

// ---- Tags ----

struct Tag {
    std::string_view name;
    bool (*apply)(std::string_view value, Style& style);  // returns false if the value is invalid
};

// An apply function may change the style even if it then rejects the value, so it must be given a
// copy.
constexpr Tag kTags[] = {
    {"b",
     [](std::string_view value, Style& style) {
         if (style.font == FontStyle::Regular) style.font = FontStyle::Bold;
         return value.empty();
     }},
    {"size",
     [](std::string_view value, Style& style) {
         double size = 0;
         if (!ParseDecimal(value, size)) return false;
         style.size = float(size);
         // Also rejects NaN, for which both comparisons are false.
         return style.size > 0 && style.size < 10000;
     }},
    {"color",
     [](std::string_view value, Style& style) {
         const auto color = ParseColor(value);
         style.color = color.value_or(Color());
         return style.hasColor = color.has_value();
     }},
};

// ---- Lines ----

struct Character {
    char32_t codePoint;
    const Font* font;
    Style style;
    float advance;
};

// Covers the characters from begin up to but excluding end. The next line starts at `next`, which
// is greater than end only if a line break is skipped between them.
struct Line {
    size_t begin, end, next;
    float width;  // without trailing spaces
    bool cutsWord = false;
};

/// Lays out a text: splits it into styled characters, and breaks them into lines. A single instance is shared by all
/// texts to reuse its memory.
class Typesetter {
public:
    void ParseText(std::string_view text, const TextSettings& wanted) {
        settings = wanted;
        characters.clear();
        openTags.clear();
        // The bottom entry has no tag, so end tags can't remove it and there is always a current
        // style.
        openTags.push_back({nullptr, {settings.fontStyle, settings.size, {}, false}});
        for (size_t at = 0; at < text.size();) {
            // For "a<<b", this moves to the second "<", and the part added below is "<b".
            if (!settings.ignoresTags && text.substr(at).starts_with("<<")) {
                ++at;  // skips the first character of "<<"
            } else if (!settings.ignoresTags && text[at] == '<' && ReadTag(text, at)) {
                continue;
            }
            // Searching from at + 1 steps over a "<" that isn't a tag, so the loop always
            // advances.
            const size_t next = settings.ignoresTags ? text.size() : std::min(text.find('<', at + 1), text.size());
            const std::string_view part = text.substr(at, next - at);
            settings.isUppercase ? Add(ToUpper(part, settings.language)) : Add(part);
            at = next;
        }
        // Runs after all parts are added, so that pairs on both sides of a tag are kerned too. The
        // left character's advance takes the correction.
        for (size_t i = 0; i + 1 < characters.size(); ++i) {
            Character& c = characters[i];
            if (c.font == characters[i + 1].font) {
                c.advance += c.font->Kerning(c.codePoint, characters[i + 1].codePoint) * c.style.size;
            }
        }
    }

    void BreakLines() {
        scale = 1;
        BreakAt(1);
        const float least = settings.minFontSize / settings.size;
        if (settings.minFontSize <= 0 || least >= 1 || Fits()) return;
        // With size 40 and minimum 20, the range starts at 20 units and is halved 7 times until it
        // is below 0.25. If not even the minimum fits, `low` stays there and the text overflows.
        // Sizes from tags shrink by the same factor.
        float low = least, high = 1;  // binary search for the largest scale that fits
        while ((high - low) * settings.size > 0.25f) {
            const float middle = (low + high) / 2;
            BreakAt(middle);
            (Fits() ? low : high) = middle;
        }
        // The last attempt may have been a scale that didn't fit, so the lines are broken again.
        BreakAt(low);
    }

    void PlaceLetters(TextLayout& layout) const {
        layout.glyphs.clear();
        layout.cursorPositions.clear();
        float top = 0;
        for (const Line& line : lines) {
            const float height = MaxFontSizeIn(line);
            Vec2 at{-line.width * AlignmentFactor(settings.align), top - BaseFont().ascent * height};
            for (size_t i = line.begin; i < line.end; ++i) {
                const auto& [codePoint, font, style, advance] = characters[i];
                layout.cursorPositions.push_back(at);
                // The layout keeps pointers to the glyph and font, which therefore have to outlive
                // it.
                layout.glyphs.push_back(
                    {&font->GetGlyph(codePoint), font, at, style.size * scale, style.color, style.hasColor});
                at.x += advance * scale;
            }
            // Gives a skipped line break its own cursor position, and adds one after the last
            // character. "ab\nc" has 4 characters and gets 5 positions. A wrapped line adds none,
            // because its end is the beginning of the next line.
            if (line.end == characters.size() || line.next > line.end) layout.cursorPositions.push_back(at);
            top -= BaseFont().lineHeight * height * settings.lineSpacing;
        }
        layout.size = size;
        layout.fontScale = scale;
        layout.lineCount = int(lines.size());
    }

    Vec2 Size() const { return size; }

private:
    struct OpenTag {
        const Tag* tag;
        Style style;
    };

    const Font& BaseFont() const { return World::Get().GetService<FontCache>().GetFont(settings.fontStyle); }

    void Add(std::string_view part) {
        const Style& style = openTags.back().style;
        const Font& font = World::Get().GetService<FontCache>().GetFont(style.font);
        for (size_t at = 0; at < part.size();) {
            const char32_t codePoint = NextCodePoint(part, at);
            characters.push_back({codePoint, &font, style, font.GetGlyph(codePoint).advance * style.size});
        }
    }

    /// Parses the tag at index `at` and moves `at` past it. Returns false if the tag is unknown or has no end tag, so
    /// that it is displayed as text.
    bool ReadTag(std::string_view text, size_t& at) {
        const size_t end = text.find('>', at);
        if (end == text.npos) return false;
        const std::string_view inside = text.substr(at + 1, end - at - 1);
        if (inside.starts_with('/')) {
            // An end tag must match the tag opened last, so "<b><size=40>x</b>" shows "</b>" as
            // text.
            if (!openTags.back().tag || openTags.back().tag->name != inside.substr(1)) return false;
            openTags.pop_back();
        } else {
            // "size=40" gives the name "size" and the value "40". Without "=", `equals` is the
            // length, and the limit below keeps the start of the empty value in range.
            const size_t equals = std::min(inside.find('='), inside.size());
            const auto* tag = std::ranges::find(kTags, inside.substr(0, equals), &Tag::name);
            if (tag == std::end(kTags)) return false;
            Style style = openTags.back().style;
            if (!tag->apply(inside.substr(std::min(equals + 1, inside.size())), style)) return false;
            if (text.find("</" + std::string(tag->name) + ">", end) == text.npos) return false;
            openTags.push_back({tag, style});
        }
        at = end + 1;
        return true;
    }

    // Fills a line until a character exceeds the room, then goes back to the last space. With
    // advances of 10 and room for 50, "aaa bbb" overflows at the second "b": the line holds "aaa "
    // with width 30, and the next one starts at index 4.
    Line NextLine(size_t begin, float room) const {
        float width = 0, trimmedWidth = 0;  // width of the line with and without trailing spaces
        size_t wordStart = begin;           // start of the last word, which may move to the next line
        float widthBeforeWord = 0;
        size_t hyphenBreak = begin;  // after the last hyphen, where a word longer than a line is best split
        float widthToHyphen = 0;
        for (size_t i = begin; i < characters.size(); ++i) {
            const char32_t codePoint = characters[i].codePoint;
            if (codePoint == '\n') return {begin, i, i + 1, trimmedWidth};
            width += characters[i].advance * scale;
            if (codePoint == ' ') {
                wordStart = i + 1;
                widthBeforeWord = trimmedWidth;
                // Skips the width check, so trailing spaces may hang over the edge instead of
                // causing a break.
                continue;
            }
            // Takes at least one character even if it is too wide, as otherwise the lines would
            // never advance.
            if (width > room && i > begin) {
                if (widthBeforeWord > 0) return {begin, wordStart, wordStart, widthBeforeWord};
                // Reached only without an earlier word in the line. With room for 7 letters,
                // "well-known" is split after "well-". Both splits count as cutting a word, which
                // Fits() refuses.
                return hyphenBreak > begin ? Line{begin, hyphenBreak, hyphenBreak, widthToHyphen, true}
                                           : Line{begin, i, i, trimmedWidth, true};
            }
            trimmedWidth = width;
            if (codePoint == '-' && i > begin) hyphenBreak = i + 1, widthToHyphen = trimmedWidth;
        }
        return {begin, characters.size(), characters.size(), trimmedWidth};
    }

    void BreakAt(float newScale) {
        constexpr float kTolerance = 0.01f;  // so that a text fits into the width that was measured for it
        scale = newScale;
        const bool isLimited = settings.wraps && settings.availableSize.x > 0;
        const float room = isLimited ? settings.availableSize.x + kTolerance : std::numeric_limits<float>::max();
        lines.clear();
        size = Vec2(0);
        // Runs at least once, so an empty text still has one line. A text that ends with a line
        // break gets an empty last line.
        do {
            const Line& line = lines.emplace_back(NextLine(lines.empty() ? 0 : lines.back().next, room));
            size.x = std::max(size.x, line.width);
            size.y += BaseFont().lineHeight * MaxFontSizeIn(line) * settings.lineSpacing;
        } while (lines.back().end < characters.size());
        // No spacing after the last line.
        size.y += BaseFont().lineHeight * MaxFontSizeIn(lines.back()) * (1 - settings.lineSpacing);
    }

    bool Fits() const {
        // Uses the same tolerance as the line breaking, so a line accepted there isn't too wide
        // here. The width counts even if wrapping is off.
        return size.x <= settings.availableSize.x + 0.01f && size.y <= settings.availableSize.y + 0.01f &&
               std::ranges::none_of(lines, &Line::cutsWord);
    }

    /// The largest font size in a line.
    float MaxFontSizeIn(const Line& line) const {
        // An empty line has no characters to take a size from, so it gets the text's own size and
        // keeps its height.
        float largest = line.begin == line.end ? settings.size : 0;
        for (size_t i = line.begin; i < line.end; ++i) largest = std::max(largest, characters[i].style.size);
        return largest * scale;
    }

    TextSettings settings;
    std::vector<OpenTag> openTags;
    std::vector<Character> characters;
    std::vector<Line> lines;
    float scale = 1;
    Vec2 size{0};
};

Typesetter& Typeset(std::string_view text, const TextSettings& settings) {
    // Shared without a lock, so calls must not overlap.
    static Typesetter typesetter;
    typesetter.ParseText(text, settings);
    typesetter.BreakLines();
    return typesetter;
}

}  // namespace

std::string EscapeTags(std::string_view userInput) {
    std::string escaped;
    // "a<b" becomes "a<<b", which ParseText() turns back into a single "<".
    for (const char c : userInput) escaped.append(c == '<' ? 2 : 1, c);
    return escaped;
}

void LayOutText(std::string_view text, const TextSettings& settings, TextLayout& layout) {
    Typeset(text, settings).PlaceLetters(layout);
}

Vec2 MeasureText(std::string_view text, const TextSettings& settings) { return Typeset(text, settings).Size(); }

}  // namespace Corvane::Engine
