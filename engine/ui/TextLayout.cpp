#include "engine/ui/TextLayout.h"

#include <charconv>

#include "engine/base/Text.h"
#include "engine/scene/Type.h"

namespace Corvane::Engine {

namespace {

struct Style {
    bool isBold, isItalic;
    float size;
    Color color;
    bool hasColor;

    FontStyle Font() const { return FontStyle(int(isBold) + 2 * int(isItalic)); }
};

struct Character {
    char32_t codePoint;
    Style style;
};

/// Reads texts with their tags into characters with their styles.
class TagReader {
public:
    TagReader(const TextSettings& settings, std::vector<Character>& characters) : characters(characters) {
        const bool isBold = settings.font == FontStyle::Bold || settings.font == FontStyle::BoldItalic;
        const bool isItalic = settings.font == FontStyle::Italic || settings.font == FontStyle::BoldItalic;
        styles.push_back({"", {isBold, isItalic, settings.size, {}, false}});
        const std::string_view text = settings.text;
        for (size_t at = 0; at < text.size();) {
            const size_t end = settings.isPlain || text[at] != '<' ? text.npos : text.find('>', at);
            if (end != text.npos && ReadTag(text.substr(at + 1, end - at - 1))) {
                at = end + 1;
                continue;
            }
            const size_t next = std::min(settings.isPlain ? text.npos : text.find('<', at + 1), text.size());
            const std::string_view part = text.substr(at, next - at);
            if (settings.capitals) {
                Add(ToUpper(part));
            } else {
                Add(part);
            }
            at = next;
        }
    }

private:
    void Add(std::string_view part) {
        for (size_t at = 0; at < part.size();) characters.push_back({NextCodePoint(part, at), styles.back().second});
    }

    bool ReadTag(std::string_view tag) {
        if (tag.starts_with('/')) {
            if (styles.size() == 1 || styles.back().first != tag.substr(1)) return false;
            styles.pop_back();
            return true;
        }
        const size_t equals = tag.find('=');
        const std::string_view name = tag.substr(0, equals);
        const std::string_view value = equals == tag.npos ? "" : tag.substr(equals + 1);
        Style style = styles.back().second;
        if (name == "b" && value.empty()) {
            style.isBold = true;
        } else if (name == "i" && value.empty()) {
            style.isItalic = true;
        } else if (name == "size") {
            const auto read = std::from_chars(value.data(), value.data() + value.size(), style.size);
            if (read.ec != std::errc() || read.ptr != value.data() + value.size() || style.size <= 0) return false;
        } else if (name == "color") {
            const auto color = ParseColor(value);
            if (!color) return false;
            style.color = *color;
            style.hasColor = true;
        } else {
            return false;
        }
        styles.emplace_back(name, style);
        return true;
    }

    std::vector<Character>& characters;
    std::vector<std::pair<std::string, Style>> styles;
};

/// Where each line ends: the first character that does not belong to it, and its width without spaces at the end.
struct Line {
    size_t begin, end;
    float width, size;
};

}  // namespace

void LayOut(const TextSettings& settings, TextLayout& layout) {
    layout.letters.clear();
    layout.cursors.clear();
    std::vector<Character> characters;
    TagReader(settings, characters);
    Fonts& fonts = World::Get().Use<Fonts>();
    const auto advance = [&](size_t i) {
        const Font& font = fonts.Get(characters[i].style.Font());
        float width = font.Get(characters[i].codePoint).advance;
        if (i + 1 < characters.size()) width += font.Kerning(characters[i].codePoint, characters[i + 1].codePoint);
        return width * characters[i].style.size;
    };

    std::vector<Line> lines;
    Line line{0, 0, 0, 0};
    float width = 0, widthAtBreak = 0;
    size_t lastBreak = 0;  // the character after the last space of this line
    const auto endLine = [&](size_t end, size_t next, float lineWidth) {
        line.end = end;
        line.width = lineWidth;
        if (line.size == 0) line.size = settings.size;
        lines.push_back(line);
        line = {next, next, 0, 0};
        width = widthAtBreak = 0;
        lastBreak = next;
    };
    for (size_t i = 0; i < characters.size(); ++i) {
        const char32_t c = characters[i].codePoint;
        if (c == '\n') {
            endLine(i, i + 1, width);
            continue;
        }
        const float step = advance(i);
        const bool isSpace = c == ' ';
        if (settings.width > 0 && !isSpace && width + step > settings.width + 0.01f && i > line.begin) {
            const size_t next = lastBreak > line.begin ? lastBreak : i;  // a word longer than the line is cut
            endLine(next, next, lastBreak > line.begin ? widthAtBreak : width);
            i = next - 1;
            continue;
        }
        if (isSpace && (i == line.begin || characters[i - 1].codePoint != ' ')) widthAtBreak = width;
        if (isSpace) lastBreak = i + 1;
        width += step;
        line.size = std::max(line.size, characters[i].style.size);
    }
    endLine(characters.size(), characters.size(), width);

    layout.size = Vec2(0);
    for (const Line& l : lines) layout.size.x = std::max(layout.size.x, l.width);
    const float room = settings.width > 0 ? settings.width : layout.size.x;
    const Font& plain = fonts.Get(settings.font);
    float top = 0;
    for (const Line& l : lines) {
        const float share = settings.align == Align::Left ? 0 : settings.align == Align::Center ? 0.5f : 1;
        Vec2 at{(room - l.width) * share, top - plain.ascent * l.size};
        for (size_t i = l.begin; i < l.end; ++i) {
            const Style& style = characters[i].style;
            const Font& font = fonts.Get(style.Font());
            layout.cursors.push_back(at);
            layout.letters.push_back({&font.Get(characters[i].codePoint), &font, at, style.size, style.color, style.hasColor});
            at.x += advance(i);
        }
        if (l.end == characters.size() || characters[l.end].codePoint == '\n') layout.cursors.push_back(at);
        top -= plain.lineHeight * l.size * settings.lineSpacing;
    }
    layout.size.y = -top;
    layout.lines = int(lines.size());
}

}  // namespace Corvane::Engine
