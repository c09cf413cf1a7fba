#include <limits>

#include <gtest/gtest.h>

#include "engine/base/Format.h"

using namespace Corvane::Engine;

namespace {

TEST(Format, FormatsNumbersByPattern) {
    const struct {
        const char* pattern;
        FormatValue value;
        const char* text;
    } cases[] = {
        {"{0}", 12450, "12450"},      {"{0}", 0.1f, "0.1"},
        {"{0}", 100000.0f, "100000"}, {"{0}", 1734939999.0, "1734939999"},
        {"{0}", -0.0f, "0"},          {"{0:D2}", 7, "07"},
        {"{0:D2}", 123, "123"},       {"{0:D2}", -7, "-07"},
        {"{0:n0}", 999, "999"},       {"{0:n0}", 1234567, "1,234,567"},
        {"{0:n0}", -1234, "-1,234"},  {"{0:N2}", 1234.5, "1,234.50"},
        {"{0:0.00}", 3, "3.00"},      {"{0:0.00}", 1.005, "1.01"},
        {"{0:0.0}", 0.25f, "0.3"},    {"{0:0.0}", -0.04f, "0.0"},
        {"{0:0.##}", 1.5, "1.5"},     {"{0:0.}", 2.5, "3"},
        {"{0:000}", 42, "042"},       {"{0:#,0}", 1234567, "1,234,567"},
    };
    for (const auto& [pattern, value, text] : cases) EXPECT_EQ(Format(pattern, {&value, 1}), text) << pattern;
}

TEST(Format, KeepsInvalidPlaceholdersAsText) {
    const struct {
        const char* pattern;
        const char* text;
    } cases[] = {
        {"{0} of {1}", "5 of {1}"},
        {"{name} {0 {} }{ {-1} {", "{name} {0 {} }{ {-1} {"},
        {"{{0}} is {0}", "{0} is 5"},
        {"{0:Q7} {0:D2x} {0:0.0.0} {0:}", "5 5 5 5"},
        {"{0:D999999999999} {99999999999999999999}", "5 {99999999999999999999}"},
        {"", ""},
    };
    for (const auto& [pattern, text] : cases) EXPECT_EQ(Format(pattern, 5), text) << pattern;
    EXPECT_EQ(Format("{0:0.00}{1:D2}", "a{1}", std::string("b")), "a{1}b") << "inserted texts are not parsed again";
    EXPECT_EQ(Format("{0:n0}", std::numeric_limits<double>::infinity()), "inf");
}

}  // namespace
