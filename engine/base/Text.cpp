#include "engine/base/Text.h"

#include <cstdlib>

namespace Corvane::Engine {

char32_t NextCodePoint(std::string_view text, size_t& index) {
    constexpr char32_t kReplacementCharacter = 0xFFFD;
    const uint8_t first = uint8_t(text[index++]);
    if (first < 0x80) return first;
    const int continuationBytes = first >= 0xF0 && first < 0xF5 ? 3 : first >= 0xE0 ? 2 : first >= 0xC2 ? 1 : 0;
    if (!continuationBytes || first >= 0xF5 || index + size_t(continuationBytes) > text.size())
        return kReplacementCharacter;
    char32_t codePoint = first & (0x3F >> continuationBytes);
    for (int i = 0; i < continuationBytes; ++i) {
        const uint8_t next = uint8_t(text[index + size_t(i)]);
        if ((next & 0xC0) != 0x80) return kReplacementCharacter;
        codePoint = codePoint << 6 | (next & 0x3F);
    }
    constexpr char32_t kMinCodePoints[] = {0, 0x80, 0x800, 0x10000};
    const bool isSurrogate = codePoint >= 0xD800 && codePoint < 0xE000;
    if (codePoint < kMinCodePoints[continuationBytes] || codePoint > 0x10FFFF || isSurrogate)
        return kReplacementCharacter;
    index += size_t(continuationBytes);
    return codePoint;
}

void AppendCodePoint(std::string& text, char32_t c) {
    if (c < 0x80) {
        text += char(c);
    } else if (c < 0x800) {
        text += {char(0xC0 | c >> 6), char(0x80 | (c & 0x3F))};
    } else if (c < 0x10000) {
        text += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
    } else {
        text += {char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 0x3F)), char(0x80 | (c >> 6 & 0x3F)),
                 char(0x80 | (c & 0x3F))};
    }
}

size_t CountCodePoints(std::string_view text) {
    size_t count = 0;
    for (size_t at = 0; at < text.size(); ++count) NextCodePoint(text, at);
    return count;
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    while (true) {
        const size_t end = text.find(separator);
        parts.push_back(text.substr(0, end));
        if (end == text.npos) return parts;
        text.remove_prefix(end + 1);
    }
}

std::string_view Trim(std::string_view text) {
    constexpr std::string_view kSpace = " \t\r\n";
    const size_t first = text.find_first_not_of(kSpace);
    if (first == text.npos) return {};
    return text.substr(first, text.find_last_not_of(kSpace) - first + 1);
}

bool ParseDecimal(std::string_view text, double& number) {
    if (text.empty() || text.find_first_not_of("0123456789+-.eE") != text.npos) return false;
    const std::string terminated(text);
    char* end = nullptr;
    // Uses strtod, because std::from_chars doesn't support floating-point numbers in the web build yet.
    const double value = std::strtod(terminated.c_str(), &end);
    if (*end || !std::isfinite(value)) return false;
    number = value;
    return true;
}

}  // namespace Corvane::Engine
