#include <gtest/gtest.h>

#include "engine/content/Font.h"

using namespace Corvane::Engine;

namespace {

void AddBox(GlyphOutline& outline, Vec2 min, Vec2 max, bool isHole = false) {
    const Vec2 second(max.x, min.y), fourth(min.x, max.y);
    outline.MoveTo(min);
    outline.LineTo(isHole ? fourth : second);
    outline.LineTo(max);
    outline.LineTo(isHole ? second : fourth);
    outline.LineTo(min);
}

TEST(Outline, MeasuresTheDistanceToItsBorder) {
    GlyphOutline outline;
    AddBox(outline, {10, 10}, {30, 30});
    AddBox(outline, {16, 16}, {24, 24}, true);
    const auto field = outline.ComputeDistanceField(40, 40, 8);
    const struct {
        int x, y;
        float inside;  // in pixels
    } cases[] = {{12, 20, 2.5f}, {9, 20, -0.5f}, {7, 20, -2.5f}, {20, 20, -3.5f}, {6, 5, -5.7f}, {0, 0, -8}};
    for (const auto& [x, y, inside] : cases) {
        EXPECT_NEAR(field[size_t(y * 40 + x)], 127.5f * (1 + inside / 8), 1.5f) << x << " " << y;
    }
}

TEST(Outline, OverlappingPartsAreMerged) {
    GlyphOutline whole, parts;
    AddBox(whole, {10, 10}, {30, 20});
    AddBox(parts, {10, 10}, {22.3f, 20});
    AddBox(parts, {17.1f, 10}, {30, 20});
    const auto expected = whole.ComputeDistanceField(40, 30, 6), field = parts.ComputeDistanceField(40, 30, 6);
    for (size_t i = 0; i < field.size(); ++i) EXPECT_NEAR(field[i], expected[i], 1) << i % 40 << " " << i / 40;
}

class FontTest : public testing::Test {
protected:
    World world;
    const Font& font = world.GetService<FontCache>().GetFont(FontStyle::Regular);
};

TEST_F(FontTest, MetricsAreRelativeToTheFontSize) {
    EXPECT_GT(font.ascent, 0.7f);
    EXPECT_LT(font.descent, 0);
    EXPECT_GT(font.GetGlyph('W').advance, 2 * font.GetGlyph('i').advance);
    EXPECT_GT(font.GetGlyph(' ').advance, 0);
    EXPECT_TRUE(font.GetGlyph(' ').outline.IsEmpty());
    EXPECT_FALSE(font.GetGlyph(0x10FFFF).outline.IsEmpty()) << "a missing letter is shown as a box";
}

TEST_F(FontTest, KernsLetterPairs) {
    EXPECT_LT(font.Kerning('A', 'V'), -0.01f);
    EXPECT_LT(font.Kerning('T', 'o'), -0.01f);
    EXPECT_EQ(font.Kerning('H', 'H'), 0);
    EXPECT_EQ(font.Kerning('f', 'i'), 0) << "no ligatures";
}

TEST_F(FontTest, DiacriticsCutNoHolesIntoLetters) {
    const Glyph &plain = font.GetGlyph(U'C'), &marked = font.GetGlyph(U'Ç');
    const auto &letter = plain.DistanceField(), &both = marked.DistanceField();
    const glm::ivec2 shift =
        glm::round(Vec2(plain.min.x - marked.min.x, marked.max.y - plain.max.y) * float(Font::kDistanceFieldFontSize));
    for (int y = 0; y < plain.height - Font::kDistanceFieldMargin; ++y) {
        for (int x = Font::kDistanceFieldMargin; x < plain.width - Font::kDistanceFieldMargin; ++x) {
            const int without = letter[size_t(y * plain.width + x)];
            const int with = both[size_t((y + shift.y) * marked.width + x + shift.x)];
            EXPECT_GE(with, without - 2) << x << " " << y;
        }
    }
}

}  // namespace
