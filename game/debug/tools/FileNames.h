#pragma once

#include <algorithm>
#include <string>

namespace Corvane::KeldarFootball {

/// Replaces path separators and control characters with underscores, so that the text can be used as a file name.
inline std::string SanitizeFileName(std::string text) {
    const auto isSeparator = [](char character) {
        return std::string_view("/\\:").find(character) != std::string_view::npos;
    };
    std::ranges::replace_if(
        text, [&](char character) { return isSeparator(character) || (character >= 0 && character < ' '); }, '_');
    return text == "." || text == ".." ? "_" : text;
}

}  // namespace Corvane::KeldarFootball
