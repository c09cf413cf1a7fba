#pragma once

#include <functional>
#include <string>

namespace Corvane::KeldarFootball {

// How the lines of headless runs spell things, and the names of their scenes.

inline std::string_view YesNo(bool value) { return value ? "yes" : "no"; }

/// Numbers as "5+6"; "-" for none. `what`: which number of each item.
template <class Range, class What = std::identity>
std::string Sum(const Range& items, What what = {}) {
    std::string text;
    for (const auto& item : items) text += (text.empty() ? "" : "+") + std::to_string(std::invoke(what, item));
    return text.empty() ? "-" : text;
}

/// Takes a word out of those behind a scene's name, "person/slow/child". False if it is not among them.
inline bool TakeWord(std::string& words, std::string_view word) {
    const std::string all = "/" + words + "/", own = "/" + std::string(word) + "/";
    const size_t at = all.find(own);
    if (at == all.npos) return false;
    words.erase(at > 0 ? at - 1 : 0, std::min(own.size() - 1, words.size()));
    return true;
}

}  // namespace Corvane::KeldarFootball
