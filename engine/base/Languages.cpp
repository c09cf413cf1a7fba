#include <map>
#include <memory>

#include <unicode/coll.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include "engine/base/Text.h"

namespace Corvane::Engine {

namespace {

icu::UnicodeString FromUtf8(std::string_view text) {
    return icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), int32_t(text.size())));
}

icu::Locale LocaleOf(std::string_view language) {
    return language.empty() ? icu::Locale::getRoot() : icu::Locale(std::string(language).c_str());
}

}  // namespace

std::string ToUpper(std::string_view text, std::string_view language) {
    std::string upper;
    return FromUtf8(text).toUpper(LocaleOf(language)).toUTF8String(upper);
}

std::string ToLower(std::string_view text, std::string_view language) {
    std::string lower;
    return FromUtf8(text).toLower(LocaleOf(language)).toUTF8String(lower);
}

bool IsLetter(char32_t codePoint) {
    return u_isalpha(UChar32(codePoint)) || (U_GET_GC_MASK(UChar32(codePoint)) & U_GC_M_MASK) != 0;
}

int CompareTexts(std::string_view a, std::string_view b, std::string_view language) {
    // Cached, because collators are slow to create.
    static std::map<std::string, std::unique_ptr<icu::Collator>, std::less<>> collators;
    auto entry = collators.find(language);
    if (entry == collators.end()) {
        UErrorCode status = U_ZERO_ERROR;
        std::unique_ptr<icu::Collator> collator(icu::Collator::createInstance(LocaleOf(language), status));
        entry = collators.emplace(language, U_SUCCESS(status) ? std::move(collator) : nullptr).first;
    }
    if (!entry->second) return a.compare(b);
    UErrorCode status = U_ZERO_ERROR;
    return entry->second->compareUTF8(icu::StringPiece(a.data(), int32_t(a.size())),
                                      icu::StringPiece(b.data(), int32_t(b.size())), status);
}

}  // namespace Corvane::Engine
