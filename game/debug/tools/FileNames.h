#pragma once

#include <algorithm>
#include <string>

namespace Corvane::KeldarFootball {

/// Replaces characters that are invalid in a file name or lead to another folder.
inline std::string AsFileName(std::string text) {
    const auto leads = [](char each) { return std::string_view("/\\:").find(each) != std::string_view::npos; };
    std::ranges::replace_if(
        text, [&](char each) { return leads(each) || (each >= 0 && each < ' '); }, '_');
    return text == "." || text == ".." ? "_" : text;
}

}  // namespace Corvane::KeldarFootball
