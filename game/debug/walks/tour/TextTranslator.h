#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Translates texts that are already displayed. It finds the localized text from which each one was created, and fills
/// in the same values. For example, "Match 7 of 9" comes from "Match {0} of {1}".
class TextTranslator {
public:
    /// `sourceLanguage` is the language of the displayed texts.
    TextTranslator(World& world, std::string_view sourceLanguage);

    /// The text in the current language. Texts without a translation, such as names, are returned unchanged.
    std::string Translate(std::string_view text) const;

private:
    /// A localized text such as "Match {0} of {1}", split at its placeholders.
    struct Pattern {
        std::vector<std::string> literals;
        std::vector<int> placeholderIndices;  ///< the numbers of the placeholders between the pieces
        std::string localizationKey;
        int count;  ///< selects the plural forms
    };
    static Pattern ParsePattern(const std::string& text, std::string localizationKey, int count);
    static bool TryMatch(const Pattern& pattern, std::string_view text, std::vector<std::string>& placeholderValues);

    std::unordered_map<std::string, std::string> keysByText;
    std::vector<Pattern> patterns;  // texts with the most letters first
};

}  // namespace Corvane::KeldarFootball
