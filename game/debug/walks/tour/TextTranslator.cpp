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
            continue;
        }
        for (const int count : {5, 1}) {  // the plural and the singular
            Pattern pattern = ParsePattern(Loc::ChoosePlurals(text, count, sourceLanguage), key, count);
            if (CountLetters(pattern.literals) >= kMinLetters) patterns.push_back(std::move(pattern));
        }
    }
    std::ranges::stable_sort(patterns, std::greater(), [](const Pattern& each) { return CountLetters(each.literals); });
}

TextTranslator::Pattern TextTranslator::ParsePattern(const std::string& text, std::string localizationKey, int count) {
    Pattern pattern{{}, {}, std::move(localizationKey), count};
    size_t at = 0;
    for (size_t open = text.find('{'); open != text.npos; open = text.find('{', at)) {
        const size_t end = std::min(text.find('}', open), text.size() - 1);
        pattern.literals.push_back(text.substr(at, open - at));
        pattern.placeholderIndices.push_back(std::atoi(text.c_str() + open + 1));
        at = end + 1;
    }
    pattern.literals.push_back(text.substr(at));
    return pattern;
}

bool TextTranslator::TryMatch(const Pattern& pattern, std::string_view text,
                              std::vector<std::string>& placeholderValues) {
    placeholderValues.clear();
    if (!text.starts_with(pattern.literals.front())) return false;
    text.remove_prefix(pattern.literals.front().size());
    for (size_t i = 0; i < pattern.placeholderIndices.size(); ++i) {
        const std::string& next = pattern.literals[i + 1];
        const bool isLast = i + 1 == pattern.placeholderIndices.size();
        const size_t end = isLast ? (text.ends_with(next) ? text.size() - next.size() : text.npos) : text.find(next);
        if (end == text.npos) return false;
        placeholderValues.resize(std::max(placeholderValues.size(), size_t(pattern.placeholderIndices[i]) + 1));
        placeholderValues[size_t(pattern.placeholderIndices[i])] = text.substr(0, end);
        text.remove_prefix(end + next.size());
    }
    return true;
}

std::string TextTranslator::Translate(std::string_view text) const {
    if (const auto known = keysByText.find(std::string(text)); known != keysByText.end())
        return Loc::Get(known->second, text);
    std::vector<std::string> values;
    for (const Pattern& pattern : patterns) {
        if (!TryMatch(pattern, text, values)) continue;
        const std::string& key = pattern.localizationKey;
        const Pattern target = ParsePattern(Loc::GetPlural(key, pattern.count), key, pattern.count);
        std::string translation = target.literals.front();
        for (size_t i = 0; i < target.placeholderIndices.size(); ++i) {
            const auto placeholder = size_t(target.placeholderIndices[i]);
            translation += (placeholder < values.size() ? Translate(values[placeholder]) : "") + target.literals[i + 1];
        }
        return translation;
    }
    // Translate both parts of texts such as "Place: 4".
    const size_t colon = text.find(": ");
    if (colon == text.npos) return std::string(text);
    return Translate(text.substr(0, colon)) + ": " + Translate(text.substr(colon + 2));
}

}  // namespace Corvane::KeldarFootball
