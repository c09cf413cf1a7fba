#include "CanvasFixture.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/ui/Tags.h"

using namespace Corvane::Engine;

namespace {

class TextTest : public CanvasFixture {
protected:
    Text& Write(std::string_view content, Vec2 room) {
        Object& object = world.Create("text", canvas);
        object.AddLayoutRect().SetSize(room);
        auto& text = object.Add<Text>();
        text.size = 40;
        text.SetContent(content);
        return text;
    }
    /// The laid-out letters, with a | where a line ends.
    std::string Lines(std::string_view content, float width) {
        TextLayout layout;
        LayOutText(content, {.size = 40, .availableSize = {width, 0}}, layout);
        std::string shown;
        float line = layout.glyphs.empty() ? 0 : layout.glyphs[0].position.y;
        for (const auto& letter : layout.glyphs) {
            if (letter.position.y != line) shown += '|';
            line = letter.position.y;
            for (char c = ' '; c < '~'; ++c) {
                if (&letter.font->GetGlyph(char32_t(c)) == letter.glyph) shown += c;
            }
        }
        return shown;
    }
};

TEST_F(TextTest, BreaksLinesAtSpacesAndNewlines) {
    const float word = MeasureText("words", {.size = 40}).x;
    const struct {
        const char* text;
        float words;  // the available width, in words
        const char* lines;
    } cases[] = {
        {"words words words", 2.5f, "words words |words"},
        {"words words", 1, "words |words"},
        {"words   words", 1, "words   |words"},
        {"a\nb", 9, "a|b"},
        {"wordswords", 1, "words|words"},
        {"a wordswords", 1, "a |words|words"},
        {"words", 0.01f, "w|o|r|d|s"},
        {"words words", 0, "words words"},
        {"", 1, ""},
    };
    for (const auto& [text, words, lines] : cases) EXPECT_EQ(Lines(text, word * words), lines) << text;
    EXPECT_EQ(Write("one\n\nthree\n", {500, 10}).LineCount(), 4);
}

TEST_F(TextTest, ParsesOnlyValidTags) {
    const struct {
        const char* text;
        size_t letters;
    } cases[] = {
        {"<b>ab</b>c", 3},
        {"<color=#AAAAAA>3/</color><b>5</b>", 3},
        {"<size=56>a</size>\nb", 2},
        {"<color=red>a</color><color=#00ff0080>b</color>", 2},
        {"a < b > c", 9},
        {"<blink>a</blink>", 16},
        {"<color=nocolour>a</color>", 25},
        {"<size=inf>a</size>", 18},
        {"<size=-4>a</size>", 17},
        {"</b>a", 5},
        {"<b>a", 4},
        {"<b", 2},
        {"<b>é<size=9>ü</size></b>", 2},
        {"<<b>a</b>", 8},
    };
    TextLayout layout;
    for (const auto& [text, letters] : cases) {
        LayOutText(text, {}, layout);
        EXPECT_EQ(layout.glyphs.size(), letters) << text;
        LayOutText(text, {.ignoresTags = true}, layout);
        EXPECT_EQ(layout.glyphs.size(), CountCodePoints(text) - size_t(std::ranges::count(std::string(text), '\n')));
    }
    LayOutText("a<size=64><color=#00ff0080>b</color></size><b>c</b>", {.size = 32}, layout);
    const auto& letters = layout.glyphs;
    EXPECT_EQ(letters[1].fontSize, 64);
    EXPECT_EQ(letters[1].color, (Color{0, 1, 0, 128.0f / 255}));
    EXPECT_FALSE(letters[2].isColorFromTag);
    EXPECT_NE(letters[2].font, letters[0].font);
}

TEST_F(TextTest, TagsInTypedNamesAreEscaped) {
    TextLayout layout;
    for (const std::string name : {"Bob", "<size=999>B", "<b>B</b>", "</color>", "<", "<<", "a<3", "<color=red>"}) {
        LayOutText(Format("<color=#00ff00>{0}</color>!", EscapeTags(name)), {.size = 32}, layout);
        ASSERT_EQ(layout.glyphs.size(), name.size() + 1) << name;
        for (const auto& letter : layout.glyphs) {
            EXPECT_EQ(letter.fontSize, 32) << name;
            const bool isOfName = &letter != &layout.glyphs.back();
            EXPECT_EQ(letter.isColorFromTag, isOfName) << name;
            EXPECT_TRUE(!isOfName || letter.color == (Color{0, 1, 0, 1})) << name;
        }
    }
}

TEST_F(TextTest, FollowsItsAlignment) {
    Text& text = Write("ab\nlonger", {600, 300});
    const Vec2 size = text.PreferredSize();
    for (const bool wraps : {true, false}) {
        text.wraps = wraps;
        for (const int x : {0, 1, 2}) {
            for (const int y : {0, 1, 2}) {
                text.align = Align(x);
                text.alignY = AlignY(y);
                const Vec2 begin = text.CursorPosition(3), end = text.CursorPosition(9);  // the longer line
                const float share = float(x) / 2;
                EXPECT_NEAR(std::lerp(begin.x, end.x, share), std::lerp(-300.0f, 300.0f, share), 0.01f);
                const float bottom = 150 - (300 - size.y) * float(y) / 2 - size.y;
                EXPECT_GT(begin.y, bottom);
                EXPECT_LT(begin.y, bottom + size.y / 4);
            }
        }
    }
}

TEST_F(TextTest, PaintsItsLettersWithinItsSize) {
    Text& text = Write("Hi <b>you</b> <color=#00ff0080>there</color>", {400, 100});
    text.color = {1, 0, 0, 0.5f};
    text.GetObject().Add<Group>().alpha = 0.5f;
    const auto& list = world.GetService<CanvasSystem>().PaintCanvases()[0].drawList;
    ASSERT_EQ(list.size(), 3u) << "each change of font should begin a new batch of quads";
    size_t letters = 0;
    // The quads have a margin for the distance fields.
    const Vec2 half = text.PreferredSize() / 2.0f + 6.0f;
    for (const QuadBatch& quads : list) {
        EXPECT_EQ(quads.kind, QuadBatch::Kind::Text);
        EXPECT_EQ(quads.vertices.size(), quads.glyphs.size() * 4);
        letters += quads.glyphs.size();
        for (const QuadVertex& vertex : quads.vertices) {
            const Vec2 offset = glm::abs(Vec2(vertex.position) - Vec2(960, 540));
            EXPECT_TRUE(offset.x < half.x && offset.y < half.y);
        }
    }
    EXPECT_EQ(letters, 10u) << "spaces are not drawn";
    EXPECT_EQ(list[0].vertices[0].color, (Color{1, 0, 0, 0.25f}));
    EXPECT_EQ(list[2].vertices[0].color, (Color{0, 1, 0, 128.0f / 255 / 4}));
}

TEST_F(TextTest, ReportsItsPreferredSize) {
    Text& text = Write("Sentences that ask for some room", {2000, 100});
    const float width = text.PreferredWidth(), line = text.PreferredHeight();
    LayoutRect& rect = *text.GetObject().GetLayoutRect();
    rect.SetSize({width, line});
    EXPECT_EQ(text.LineCount(), 1);
    rect.SetSize({width / 2, line});
    EXPECT_EQ(text.PreferredWidth(), width);
    EXPECT_GE(text.PreferredHeight(), 2 * line);
    text.size *= 2;
    EXPECT_NEAR(text.PreferredWidth(), 2 * width, 0.1f) << "the width should be up to date immediately";
    text.SetContent("Short");
    EXPECT_LT(text.PreferredWidth(), width);
}

TEST_F(TextTest, ShrinksUntilItFitsWithoutCuttingWords) {
    const struct {
        const char* text;
        Vec2 room;
        bool wraps;
        float least, most;
    } cases[] = {
        {"Achievements", {600, 100}, true, 40, 40},
        {"Achievements", {130, 400}, true, 20, 30},
        {"Achievements of all kinds", {200, 90}, true, 20, 39},
        {"Achievements of all kinds", {200, 90}, false, 12, 22},
        {"Achievements of all kinds", {20, 9}, true, 12, 12},
        {"<size=80>Achievements</size>", {260, 400}, true, 20, 30},
    };
    for (const auto& [content, room, wraps, least, most] : cases) {
        Text& text = Write(content, room);
        text.wraps = wraps;
        text.minSize = 12;
        EXPECT_GE(text.FittedFontSize(), least) << content << " " << room.x;
        EXPECT_LE(text.FittedFontSize(), most) << content << " " << room.x;
        text.minSize = 50;
        EXPECT_EQ(text.FittedFontSize(), 40) << "the text should never be larger than its font size";
    }
}

TEST_F(TextTest, LongWordsBreakAfterTheirHyphen) {
    const float edge = Write("Diamond-divi", {500, 100}).PreferredWidth();
    const auto linesOf = [&](const char* word) {
        TextLayout layout;
        LayOutText(word, {.size = 40, .availableSize = {edge, 100}}, layout);
        std::vector<size_t> letters;  // of each line
        for (size_t i = 0; i < layout.glyphs.size(); ++i) {
            if (i == 0 || layout.glyphs[i].position.y < layout.glyphs[i - 1].position.y) letters.push_back(0);
            ++letters.back();
        }
        return letters;
    };
    EXPECT_EQ(linesOf("Diamond-division"), (std::vector<size_t>{8, 8}));
    EXPECT_EQ(linesOf("A diamond-div"), (std::vector<size_t>{2, 11})) << "a word that fits into a line is not broken";
}

TEST_F(TextTest, CapitalsDependOnTheLanguage) {
    Text& text = Write("ώρα", {500, 100});
    text.isUppercase = true;
    const float width = text.PreferredWidth();
    Text::language = "el";
    EXPECT_LT(text.PreferredWidth(), width) << "Greek capitals have no accents";
    TextLayout english, turkish;
    LayOutText("i", {.isUppercase = true}, english);
    LayOutText("i", {.isUppercase = true, .language = "tr"}, turkish);
    EXPECT_NE(english.glyphs[0].glyph, turkish.glyphs[0].glyph);
    Text::language.clear();
}

TEST_F(TextTest, FieldsOverrideTheLook) {
    const Color gold = *ParseColor("gold");
    for (const char* description :
         {R"({"name": "t", "rect": {}, "Text": {"look": "small", "color": "gold", "size": 99}})",
          R"({"name": "t", "rect": {}, "Text": {"size": 99, "color": "gold", "look": "small"}})"}) {
        Object& original = Show(description);
        for (const Object* object : {&original, &world.Clone(original)}) {
            EXPECT_EQ(object->Get<Text>()->color, gold);
            EXPECT_EQ(object->Get<Text>()->size, 99);
            EXPECT_EQ(object->Get<Text>()->align, Align::Left) << "the alignment should come from the style";
        }
    }
    Text& text = Write("", {});
    text.SetStyleName("title");
    text.SetStyleName("sentence");
    EXPECT_FALSE(text.isUppercase) << "the new style should replace all fields of the old one";
    EXPECT_TRUE(text.wraps) << "the new style should also reset line wrapping";

    const Panel& panel =
        *Show(R"({"name": "p", "rect": {}, "Panel": {"style": {"radius": 7}, "look": "panel"}})").Get<Panel>();
    EXPECT_EQ(panel.style.radius, 7);
    EXPECT_GT(panel.style.borderWidth, 0);
}

}  // namespace
