#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Limits the length of a name that the player types, and the characters that it may contain.
struct NameRule {
    int maxLength = 0;  ///< maximum length in characters
    /// The character to insert when the player types `typedCharacter`, or 0 to reject it. See
    /// TextField::filterCharacter.
    char32_t (*filterCharacter)(const std::string& content, size_t index, char32_t typedCharacter) = nullptr;

    /// Removes the characters that the rule doesn't allow, and shortens the text to the maximum length. Also removes
    /// spaces, hyphens and apostrophes at the end.
    std::string Sanitize(std::string_view text) const;
    void ApplyTo(TextField& field) const;
    /// Whether two names are equal, ignoring case.
    static bool IsSame(std::string_view a, std::string_view b);

    /// Allows letters of any script and full stops, with single spaces, hyphens and apostrophes between them.
    static const NameRule PersonName;
    static const NameRule ShirtNumber;   ///< 1 to 99
    static const NameRule ClubName;      ///< like PersonName, plus digits, "&" and "/"
    static const NameRule Nickname;      ///< like ClubName, but shorter
    static const NameRule Abbreviation;  ///< three capital letters, A to Z
};

}  // namespace Corvane::KeldarFootball
