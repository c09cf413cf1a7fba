#pragma once

#include <functional>
#include <string>

namespace Corvane::KeldarFootball {

// Helpers for the output of headless runs, and for parsing options in scene names.

inline std::string_view YesNo(bool value) { return value ? "yes" : "no"; }

/// Joins the numbers of all items with plus signs, as in "5+6", or returns "-" if there are no items. `projection`
/// converts an item to its number.
template <class Range, class Projection = std::identity>
std::string JoinNumbers(const Range& items, Projection projection = {}) {
    std::string text;
    for (const auto& item : items) text += (text.empty() ? "" : "+") + std::to_string(std::invoke(projection, item));
    return text.empty() ? "-" : text;
}

/// Removes an option from a list such as "person/slow/child". Returns false if the list doesn't contain it.
inline bool RemoveOption(std::string& options, std::string_view option) {
    const std::string all = "/" + options + "/", wanted = "/" + std::string(option) + "/";
    const size_t position = all.find(wanted);
    if (position == all.npos) return false;
    options.erase(position > 0 ? position - 1 : 0, std::min(wanted.size() - 1, options.size()));
    return true;
}

}  // namespace Corvane::KeldarFootball
