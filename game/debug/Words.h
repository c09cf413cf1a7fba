#pragma once

#include <functional>
#include <string>

namespace Corvane::KeldarFootball {

// How the lines of headless runs spell things.

inline std::string_view YesNo(bool value) { return value ? "yes" : "no"; }

/// Numbers as "5+6"; "-" for none. `what`: which number of each item.
template <class Range, class What = std::identity>
std::string Sum(const Range& items, What what = {}) {
    std::string text;
    for (const auto& item : items) text += (text.empty() ? "" : "+") + std::to_string(std::invoke(what, item));
    return text.empty() ? "-" : text;
}

}  // namespace Corvane::KeldarFootball
