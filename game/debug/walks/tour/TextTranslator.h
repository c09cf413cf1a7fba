#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Translates texts that were set once and don't follow a change of language. Finds the vocabulary entry behind each:
/// "Match 7 of 9" is "Match {0} of {1}" with its numbers.
class TextTranslator {
public:
    /// `language` is the one that the texts were created in.
    TextTranslator(World& world, std::string_view language);

    /// The text in the current language. Texts outside the vocabulary, such as names, stay as they are.
    std::string Translate(std::string_view text) const;

private:
    /// A text with placeholders, split into the pieces before, between and after them.
    struct Pattern {
        std::vector<std::string> pieces;
        std::vector<int> placeholders;  ///< the numbers of the placeholders between the pieces
        std::string key;
    };
    static Pattern Split(const std::string& text, std::string key);
    static bool Matches(const Pattern& pattern, std::string_view text, std::vector<std::string>& values);

    std::unordered_map<std::string, std::string> keysByText;  // keys by their texts
    std::vector<Pattern> patterns;                            // most specific first
};

}  // namespace Corvane::KeldarFootball
