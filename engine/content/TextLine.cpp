#include "engine/content/TextLine.h"

#include "engine/base/Text.h"

namespace Corvane::Engine {

TextLine::TextLine(const Font& font, std::string_view text) {
    char32_t last = 0;
    for (size_t at = 0; at < text.size();) {
        const char32_t letter = NextCodePoint(text, at);
        if (last) width += font.Kerning(last, letter);
        const Glyph& glyph = font.GetGlyph(letter);
        glyphs.push_back({&glyph, width, width + glyph.min.x, width + glyph.max.x});
        width += glyph.advance;
        last = letter;
    }
}

Task<> TextLine::PrepareDistanceFields() {
    for (PositionedGlyph& positionedGlyph : glyphs) {
        if (positionedGlyph.glyph->outline.IsEmpty()) continue;
        positionedGlyph.distanceField = &positionedGlyph.glyph->DistanceField();
        co_await Yield();
    }
}

std::vector<float> TextLine::SampleDistanceField(std::span<const float> sortedXs, float height) const {
    std::vector<float> distances(sortedXs.size(), -1);
    for (const PositionedGlyph& positionedGlyph : glyphs) {
        const auto first = std::ranges::lower_bound(sortedXs, positionedGlyph.minX);
        const auto end = std::ranges::upper_bound(first, sortedXs.end(), positionedGlyph.maxX);
        const auto skipped = size_t(first - sortedXs.begin()), count = size_t(end - first);
        positionedGlyph.MergeDistanceField(sortedXs.subspan(skipped, count), height,
                                           std::span(distances).subspan(skipped, count));
    }
    return distances;
}

/// Merges this glyph's distance field into `distances`, by keeping the maximum at each sample point.
void TextLine::PositionedGlyph::MergeDistanceField(std::span<const float> xs, float height,
                                                   std::span<float> distances) const {
    if (!distanceField) return;
    const auto& [min, max] = std::tie(glyph->min, glyph->max);
    const float row = (height - min.y) / (max.y - min.y) * float(glyph->height) - 0.5f;
    const int y = int(std::floor(row));
    if (y < 0 || y + 1 >= glyph->height) return;
    // Flip y, because the top row of the distance field comes first.
    const uint8_t* const low = &(*distanceField)[size_t(glyph->height - 1 - y) * size_t(glyph->width)];
    const uint8_t* const high = low - glyph->width;
    for (size_t i = 0; i < xs.size(); ++i) {
        const float column = (xs[i] - originX - min.x) / (max.x - min.x) * float(glyph->width) - 0.5f;
        const int from = int(std::floor(column));
        if (from < 0 || from + 1 >= glyph->width) continue;
        const float fraction = column - float(from);
        const auto between = [&](const uint8_t* values) {
            return Lerp(float(values[from]), float(values[from + 1]), fraction);
        };
        const float value = Lerp(between(low), between(high), row - float(y));
        distances[i] =
            std::max(distances[i], (value - 128) / 127 * Font::kDistanceFieldMargin / Font::kDistanceFieldFontSize);
    }
}

}  // namespace Corvane::Engine
