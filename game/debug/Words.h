#pragma once

#include <functional>
#include <string>

namespace Corvane::KeldarFootball {

// Helpers for the output of headless runs, and for the options in scene names.

inline std::string_view YesNo(bool value) { return value ? "yes" : "no"; }

/// Joins numbers as in "5+6", or returns "-" if there are none. `what` selects an item's number.
template <class Range, class What = std::identity>
std::string Sum(const Range& items, What what = {}) {
    std::string text;
    for (const auto& item : items) text += (text.empty() ? "" : "+") + std::to_string(std::invoke(what, item));
    return text.empty() ? "-" : text;
}

/// Removes an option from those in a scene's name, such as "person/slow/child". False if it isn't among them.
inline bool TakeWord(std::string& words, std::string_view word) {
    const std::string all = "/" + words + "/", own = "/" + std::string(word) + "/";
    const size_t at = all.find(own);
    if (at == all.npos) return false;
    words.erase(at > 0 ? at - 1 : 0, std::min(own.size() - 1, words.size()));
    return true;
}

}  // namespace Corvane::KeldarFootball
