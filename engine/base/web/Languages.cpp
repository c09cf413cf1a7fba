#include <emscripten.h>

#include "engine/base/Text.h"

// Uses the browser's language data, so that the web build doesn't have to include ICU's.

EM_JS_DEPS(texts, "$UTF8ToString,$stringToNewUTF8");

EM_JS(char*, ToOtherCase, (const char* text, const char* language, bool isUpper), {
    const given = UTF8ToString(text);
    const locale = UTF8ToString(language) || 'en';
    return stringToNewUTF8(isUpper ? given.toLocaleUpperCase(locale) : given.toLocaleLowerCase(locale));
});

EM_JS(bool, IsLetterOrMark, (char32_t codePoint),
      { return new RegExp("[\\\\p{L}\\\\p{M}]", "u").test(String.fromCodePoint(codePoint)); });

EM_JS(int, Compare, (const char* a, const char* b, const char* language), {
    const known = Compare.known || (Compare.known = {});  // cached, because collators are slow to create
    const locale = UTF8ToString(language) || 'en';
    const order = known[locale] || (known[locale] = new Intl.Collator(locale));
    return order.compare(UTF8ToString(a), UTF8ToString(b));
});

namespace Corvane::Engine {

namespace {

std::string InCase(std::string_view text, std::string_view language, bool isUpper) {
    const std::unique_ptr<char, decltype(&std::free)> made(
        ToOtherCase(std::string(text).c_str(), std::string(language).c_str(), isUpper), &std::free);
    return made.get();
}

}  // namespace

std::string ToUpper(std::string_view text, std::string_view language) { return InCase(text, language, true); }
std::string ToLower(std::string_view text, std::string_view language) { return InCase(text, language, false); }

bool IsLetter(char32_t codePoint) { return IsLetterOrMark(codePoint); }

int CompareTexts(std::string_view a, std::string_view b, std::string_view language) {
    return Compare(std::string(a).c_str(), std::string(b).c_str(), std::string(language).c_str());
}

}  // namespace Corvane::Engine
