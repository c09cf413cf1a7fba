#include "game/foundation/texts/NameRule.h"

#include "engine/base/Text.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr std::u32string_view kSeparators = U" -'";
constexpr char32_t kRejected = 0;

bool IsSeparator(char32_t character) { return kSeparators.find(character) != kSeparators.npos; }
bool IsDigit(char32_t character) { return character >= U'0' && character <= U'9'; }

std::u32string CodePointsOf(std::string_view text) {
    std::u32string codePoints;
    for (size_t offset = 0; offset < text.size();) codePoints += NextCodePoint(text, offset);
    return codePoints;
}

char32_t CheckPerson(const std::string& content, size_t index, char32_t typedCharacter) {
    constexpr char32_t kCurlyApostrophe = U'\u2019';
    if (typedCharacter == kCurlyApostrophe) typedCharacter = U'\'';
    if (IsLetter(typedCharacter) || (typedCharacter == U'.' && index > 0)) return typedCharacter;
    const std::u32string text = CodePointsOf(content);
    const bool isBetweenLetters =
        index > 0 && !IsSeparator(text[index - 1]) && (index == text.size() || !IsSeparator(text[index]));
    return IsSeparator(typedCharacter) && isBetweenLetters ? typedCharacter : kRejected;
}

char32_t CheckShirtNumber(const std::string&, size_t index, char32_t typedCharacter) {
    return IsDigit(typedCharacter) && (index > 0 || typedCharacter != U'0') ? typedCharacter : kRejected;
}

char32_t CheckClub(const std::string& content, size_t index, char32_t typedCharacter) {
    return IsDigit(typedCharacter) || typedCharacter == U'&' || typedCharacter == U'/'
               ? typedCharacter
               : CheckPerson(content, index, typedCharacter);
}

char32_t CheckAbbreviation(const std::string&, size_t, char32_t typedCharacter) {
    if (typedCharacter >= U'a' && typedCharacter <= U'z') typedCharacter -= U'a' - U'A';
    return typedCharacter >= U'A' && typedCharacter <= U'Z' ? typedCharacter : kRejected;
}

}  // namespace

const NameRule NameRule::PersonName{16, &CheckPerson};
const NameRule NameRule::ShirtNumber{2, &CheckShirtNumber};
const NameRule NameRule::ClubName{24, &CheckClub};
const NameRule NameRule::Nickname{14, &CheckClub};
const NameRule NameRule::Abbreviation{3, &CheckAbbreviation};

std::string NameRule::Sanitize(std::string_view text) const {
    std::string clean;
    size_t count = 0;
    for (size_t offset = 0; offset < text.size() && int(count) < maxLength;) {
        const char32_t accepted = filterCharacter(clean, count, NextCodePoint(text, offset));
        if (accepted == kRejected) continue;
        AppendCodePoint(clean, accepted);
        ++count;
    }
    while (!clean.empty() && IsSeparator(char32_t(clean.back()))) clean.pop_back();
    return clean;
}

bool NameRule::IsSame(std::string_view a, std::string_view b) { return ToLower(a) == ToLower(b); }

void NameRule::ApplyTo(TextField& field) const {
    field.maxLength = maxLength;
    field.filterCharacter = filterCharacter;
}

}  // namespace Corvane::KeldarFootball
