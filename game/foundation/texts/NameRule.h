#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Restricts which characters can be typed into a text field, and how many.
struct NameRule {
    int maxLength = 0;  ///< maximum length in characters
    /// Returns the character to insert for a typed character, or 0 to reject it. See TextField::filterCharacter.
    char32_t (*filterCharacter)(const std::string& content, size_t index, char32_t typed) = nullptr;

    /// Returns the text without the characters that the rule rejects, shortened to the maximum length. Spaces, hyphens
    /// and apostrophes at the end are removed as well.
    std::string Sanitize(std::string_view text) const;
    void ApplyTo(TextField& field) const;
    /// True if the names are equal, ignoring case.
    static bool IsSame(std::string_view a, std::string_view b);

    /// Letters of any script and full stops, with single spaces, hyphens and apostrophes between them.
    static const NameRule PersonName;
    static const NameRule ShirtNumber;   ///< 1 to 99
    static const NameRule ClubName;      ///< like Person, plus digits, "&" and "/"
    static const NameRule Nickname;      ///< like Club, but shorter
    static const NameRule Abbreviation;  ///< three capital letters, A to Z
};

}  // namespace Corvane::KeldarFootball
