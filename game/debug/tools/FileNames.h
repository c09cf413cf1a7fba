#pragma once

#include <algorithm>
#include <string>

namespace Corvane::KeldarFootball {

/// Replaces characters that are invalid in a file name or could lead to another folder.
inline std::string SanitizeFileName(std::string text) {
    const auto isSeparator = [](char character) {
        return std::string_view("/\\:").find(character) != std::string_view::npos;
    };
    std::ranges::replace_if(
        text, [&](char character) { return isSeparator(character) || (character >= 0 && character < ' '); }, '_');
    return text == "." || text == ".." ? "_" : text;
}

}  // namespace Corvane::KeldarFootball
