#include "engine/base/Format.h"

#include <charconv>
#include <cmath>
#include <optional>

#include "engine/base/Text.h"

namespace Corvane::Engine {

namespace {

constexpr int kMaxDigits = 40;  // maximum width or precision in a format

std::string WithThousands(std::string digits) {
    for (int at = int(digits.size()) - 3; at > 0; at -= 3) digits.insert(size_t(at), ",");
    return digits;
}

/// The digits of a number before and after the decimal point, without its sign. Halves are rounded away from zero.
struct Digits {
    std::string whole, decimals;

    Digits(double value, int precision) {
        char text[400];
        value = std::abs(value);
        // Round halves up, even if they have no exact binary representation: 1.005 becomes 1.01 with two decimals.
        const double scale = std::pow(10.0, precision);
        const double scaled = value * scale;
        if (scaled < 1e15) value = std::floor(scaled + 0.5 + scaled * 1e-15) / scale;
        const auto end = std::to_chars(text, text + sizeof text, value, std::chars_format::fixed, precision).ptr;
        const std::string_view all(text, size_t(end - text));
        whole = all.substr(0, all.find('.'));
        if (precision > 0) decimals = all.substr(all.find('.') + 1);
    }
    bool IsZero() const { return (whole + decimals).find_first_not_of('0') == std::string::npos; }
};

/// Formats a number with a pattern such as "0.00", "000", "#,0" or "#,##0.#".
std::optional<std::string> FormatPattern(double value, std::string_view format) {
    if (format.find_first_not_of("0#.,") != format.npos) return std::nullopt;
    const size_t point = format.find('.');
    const std::string_view before = format.substr(0, point);
    const std::string_view after = point == format.npos ? "" : format.substr(point + 1);
    if (after.find_first_of(".,") != after.npos || after.size() > kMaxDigits) return std::nullopt;

    Digits digits(value, int(after.size()));
    size_t minWholeDigits = 0, minDecimals = 0;
    for (const char c : before) minWholeDigits += c == '0';
    for (size_t i = 0; i < after.size(); ++i) {
        if (after[i] == '0') minDecimals = i + 1;
    }
    if (digits.whole == "0") digits.whole.clear();
    if (digits.whole.size() < minWholeDigits) digits.whole.insert(0, minWholeDigits - digits.whole.size(), '0');
    while (digits.decimals.size() > minDecimals && digits.decimals.ends_with('0')) digits.decimals.pop_back();

    std::string text = value < 0 && !digits.IsZero() ? "-" : "";
    text += before.find(',') == before.npos ? digits.whole : WithThousands(digits.whole);
    if (!digits.decimals.empty()) text += "." + digits.decimals;
    return text;
}

/// Formats a number with a specifier that consists of a letter and an optional number of digits, e.g. "D2", "n0" or
/// "F1".
std::optional<std::string> FormatByLetter(double value, std::string_view format) {
    const char letter = char(std::toupper(uint8_t(format[0])));
    int precision = letter == 'D' ? 0 : 2;
    if (format.size() > 1 && !ParseInteger(format.substr(1), precision)) return std::nullopt;
    if (precision < 0 || precision > kMaxDigits) return std::nullopt;
    if (letter != 'D' && letter != 'N' && letter != 'F') return std::nullopt;

    const Digits digits(value, letter == 'D' ? 0 : precision);
    std::string text = digits.whole;
    if (letter == 'D' && int(text.size()) < precision) text.insert(0, size_t(precision) - text.size(), '0');
    if (letter == 'N') text = WithThousands(text);
    if (!digits.decimals.empty()) text += "." + digits.decimals;
    return value < 0 && !digits.IsZero() ? "-" + text : text;
}

/// Formats a number with as few digits as possible without losing precision. Only uses an exponent for very large and
/// very small numbers.
std::string FormatPlain(double value) {
    if (value == 0) return "0";
    const bool isFixedPoint = std::abs(value) >= 1e-5 && std::abs(value) < 1e15;
    const auto format = isFixedPoint ? std::chars_format::fixed : std::chars_format::general;
    char text[64];
    const auto write = [&](auto number) { return std::to_chars(text, text + sizeof text, number, format).ptr; };
    return {text, double(float(value)) == value ? write(float(value)) : write(value)};
}

}  // namespace

std::string FormatValue::ToString(std::string_view format) const {
    if (const auto* text = std::get_if<std::string_view>(&value)) return std::string(*text);
    const auto* integer = std::get_if<int64_t>(&value);
    const double number = integer ? double(*integer) : std::get<double>(value);
    if (!format.empty() && std::isfinite(number)) {
        const bool isLetter = std::isalpha(uint8_t(format[0]));
        if (auto text = isLetter ? FormatByLetter(number, format) : FormatPattern(number, format)) return *text;
    }
    return integer ? std::to_string(*integer) : FormatPlain(number);
}

std::string Format(std::string_view pattern, std::span<const FormatValue> values) {
    std::string text;
    text.reserve(pattern.size() + 16);
    for (size_t at = 0; at < pattern.size(); ++at) {
        const char c = pattern[at];
        if ((c == '{' || c == '}') && at + 1 < pattern.size() && pattern[at + 1] == c) {
            text += c;
            ++at;
            continue;
        }
        const size_t end = c == '{' ? pattern.find('}', at) : pattern.npos;
        size_t index = 0;
        if (end != pattern.npos) {
            const std::string_view inside = pattern.substr(at + 1, end - at - 1);
            const std::string_view number = inside.substr(0, inside.find(':'));
            if (ParseInteger(number, index) && index < values.size()) {
                text += values[index].ToString(number.size() < inside.size() ? inside.substr(number.size() + 1) : "");
                at = end;
                continue;
            }
        }
        text += c;
    }
    return text;
}

}  // namespace Corvane::Engine
