#include <algorithm>

#include <gtest/gtest.h>

#include "engine/base/Text.h"

using namespace Corvane::Engine;

namespace {

TEST(Text, ChangesCaseByLanguage) {
    EXPECT_EQ(ToUpper("straße żółć привет"), "STRASSE ŻÓŁĆ ПРИВЕТ");
    EXPECT_EQ(ToUpper("istanbul", "tr"), "İSTANBUL");
    EXPECT_EQ(ToUpper("istanbul", "en"), "ISTANBUL");
    EXPECT_EQ(ToLower("ISPARTA", "tr"), "ısparta");
}

TEST(Text, SortsNamesByLanguage) {
    const auto sorted = [](std::vector<std::string> names, std::string_view language) {
        std::ranges::sort(names, [&](const auto& a, const auto& b) { return CompareTexts(a, b, language) < 0; });
        return names;
    };
    using Names = std::vector<std::string>;
    EXPECT_EQ(sorted({"Zeta", "Östen", "alfa", "Oscar"}, "en"), (Names{"alfa", "Oscar", "Östen", "Zeta"}));
    EXPECT_EQ(sorted({"Zeta", "Östen", "alfa", "Oscar"}, "sv"), (Names{"alfa", "Oscar", "Zeta", "Östen"}));
    EXPECT_EQ(CompareTexts("same", "same"), 0);
}

TEST(Text, EncodesAndDecodesCodePoints) {
    std::string text;
    for (const char32_t c : {U'a', U'é', U'€', U'\U0001F3C6'}) AppendCodePoint(text, c);
    EXPECT_EQ(text, "aé€🏆");
    EXPECT_EQ(CountCodePoints(text), 4u);
    size_t at = 3;
    EXPECT_EQ(NextCodePoint(text, at), U'€');
    EXPECT_EQ(at, 6u);
}

TEST(Text, DecodesInvalidBytesAsReplacements) {
    const struct {
        std::string_view bytes;
        size_t count;  // code points, all of them replacement characters
    } cases[] = {
        {"\x80", 1},              // a continuation byte alone
        {"\xE2\x82", 2},          // truncated
        {"\xC0\xAF", 2},          // overlong encoding
        {"\xE0\x80\x80", 3},      // overlong encoding
        {"\xED\xA0\x80", 3},      // half of a surrogate pair
        {"\xF4\x90\x80\x80", 4},  // beyond the last code point
        {"\xFF", 1},
    };
    for (const auto& [bytes, count] : cases) {
        EXPECT_EQ(CountCodePoints(bytes), count);
        for (size_t at = 0; at < bytes.size();) EXPECT_EQ(NextCodePoint(bytes, at), 0xFFFDu);
    }
}

TEST(Text, SplitsAndTrims) {
    using Parts = std::vector<std::string_view>;
    EXPECT_EQ(Split("a,,b,", ','), (Parts{"a", "", "b", ""}));
    EXPECT_EQ(Split("", ','), Parts{""});
    EXPECT_EQ(Trim(" \t a b\r\n"), "a b");
    EXPECT_EQ(Trim(" \n"), "");
}

}  // namespace
