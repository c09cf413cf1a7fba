#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// What may be typed into a field, one character after the other, and how much of it.
struct NameRule {
    int limit = 0;  ///< characters
    /// As TextField::check: the character as it is taken, 0 if it is not.
    char32_t (*check)(const std::string& content, size_t at, char32_t typed) = nullptr;

    /// What is left of a text that is typed anew. Blanks and hyphens at its end go.
    std::string Clean(std::string_view text) const;
    void SetUp(TextField& field) const;
    /// Whether both are the same name, apart from capitals.
    static bool IsSame(std::string_view a, std::string_view b);

    /// Letters of any script and full stops, with single blanks, hyphens and apostrophes between them.
    static const NameRule Person;
    static const NameRule ShirtNumber;   ///< 1 to 99
    static const NameRule Club;          ///< as a person's, with digits, "&" and "/"
    static const NameRule Nickname;      ///< the same, but shorter
    static const NameRule Abbreviation;  ///< three capitals, A to Z
};

}  // namespace Corvane::KeldarFootball
