#include "engine/content/Lettering.h"

#include "engine/base/Text.h"

namespace Corvane::Engine {

Lettering::Lettering(const Font& font, std::string_view text) {
    char32_t last = 0;
    for (size_t at = 0; at < text.size();) {
        const char32_t letter = NextCodePoint(text, at);
        if (last) width += font.Kerning(last, letter);
        const Glyph& glyph = font.Get(letter);
        letters.push_back({&glyph, width, width + glyph.min.x, width + glyph.max.x});
        width += glyph.advance;
        last = letter;
    }
}

Task<> Lettering::Draw() {
    for (Letter& letter : letters) {
        if (letter.glyph->outline.IsEmpty()) continue;
        letter.field = &letter.glyph->Field();
        co_await Rest();
    }
}

float Lettering::Distance(Vec2 at) const {
    float distance = -1;
    for (const Letter& letter : letters) {
        if (at.x < letter.left || at.x > letter.right) continue;  // as for most of a text
        distance = std::max(distance, letter.Distance(at - Vec2(letter.x, 0)));
    }
    return distance;
}

float Lettering::Letter::Distance(Vec2 at) const {
    if (!field) return -1;
    const auto& [min, max] = std::tie(glyph->min, glyph->max);
    const Vec2 place = (at - min) / (max - min) * Vec2(glyph->width, glyph->height) - 0.5f;
    const int x = int(std::floor(place.x)), y = int(std::floor(place.y));
    if (x < 0 || y < 0 || x + 1 >= glyph->width || y + 1 >= glyph->height) return -1;
    const auto value = [&](int column, int row) {  // rows run down
        return float((*field)[size_t(glyph->height - 1 - row) * size_t(glyph->width) + size_t(column)]);
    };
    const Vec2 part = place - Vec2(x, y);
    const float low = Lerp(value(x, y), value(x + 1, y), part.x);
    const float high = Lerp(value(x, y + 1), value(x + 1, y + 1), part.x);
    return (Lerp(low, high, part.y) - 128) / 127 * Font::kFieldSpread / Font::kFieldSize;
}

}  // namespace Corvane::Engine
