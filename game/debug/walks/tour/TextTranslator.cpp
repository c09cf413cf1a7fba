#include "game/debug/walks/tour/TextTranslator.h"

#include <nlohmann/json.hpp>

#include "engine/content/Content.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {

size_t CountLetters(const std::vector<std::string>& pieces) {
    size_t count = 0;
    for (const std::string& piece : pieces)
        count += size_t(std::ranges::count_if(piece, [](char c) { return c != ' '; }));
    return count;
}

}  // namespace

TextTranslator::TextTranslator(World& world, std::string_view sourceLanguage) {
    constexpr size_t kMinLetters = 3;  // patterns with fewer letters would match too many texts
    const auto vocabulary = world.GetService<Content>().GetDocument("localization/" + std::string(sourceLanguage));
    if (!vocabulary) return;
    for (const auto& [key, value] : vocabulary->items()) {
        if (!value.is_string()) continue;
        const auto& text = value.get_ref<const std::string&>();
        if (text.find('{') == text.npos) {
            keysByText.emplace(text, key);
        } else if (Pattern pattern = Split(text, key); CountLetters(pattern.pieces) >= kMinLetters) {
            patterns.push_back(std::move(pattern));
        }
    }
    std::ranges::stable_sort(patterns, std::greater(), [](const Pattern& each) { return CountLetters(each.pieces); });
}

TextTranslator::Pattern TextTranslator::Split(const std::string& text, std::string localizationKey) {
    Pattern pattern{{}, {}, std::move(localizationKey)};
    size_t at = 0;
    for (size_t open = text.find('{'); open != text.npos; open = text.find('{', at)) {
        const size_t end = std::min(text.find('}', open), text.size() - 1);
        pattern.pieces.push_back(text.substr(at, open - at));
        pattern.placeholders.push_back(std::atoi(text.c_str() + open + 1));
        at = end + 1;
    }
    pattern.pieces.push_back(text.substr(at));
    return pattern;
}

bool TextTranslator::Matches(const Pattern& pattern, std::string_view text,
                             std::vector<std::string>& placeholderValues) {
    placeholderValues.clear();
    if (!text.starts_with(pattern.pieces.front())) return false;
    text.remove_prefix(pattern.pieces.front().size());
    for (size_t i = 0; i < pattern.placeholders.size(); ++i) {
        const std::string& next = pattern.pieces[i + 1];
        const bool isLast = i + 1 == pattern.placeholders.size();
        const size_t end = isLast ? (text.ends_with(next) ? text.size() - next.size() : text.npos) : text.find(next);
        if (end == text.npos) return false;
        placeholderValues.resize(std::max(placeholderValues.size(), size_t(pattern.placeholders[i]) + 1));
        placeholderValues[size_t(pattern.placeholders[i])] = text.substr(0, end);
        text.remove_prefix(end + next.size());
    }
    return true;
}

std::string TextTranslator::Translate(std::string_view text) const {
    if (const auto known = keysByText.find(std::string(text)); known != keysByText.end())
        return Loc::Get(known->second, text);
    std::vector<std::string> values;
    for (const Pattern& pattern : patterns) {
        if (!Matches(pattern, text, values)) continue;
        const Pattern target = Split(Loc::Get(pattern.key), pattern.key);
        std::string translation = target.pieces.front();
        for (size_t i = 0; i < target.placeholders.size(); ++i) {
            const auto placeholder = size_t(target.placeholders[i]);
            translation += (placeholder < values.size() ? Translate(values[placeholder]) : "") + target.pieces[i + 1];
        }
        return translation;
    }
    // Translate both parts of texts such as "Place: 4".
    const size_t colon = text.find(": ");
    if (colon == text.npos) return std::string(text);
    return Translate(text.substr(0, colon)) + ": " + Translate(text.substr(colon + 2));
}

}  // namespace Corvane::KeldarFootball
