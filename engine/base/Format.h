#pragma once

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace Corvane::Engine {

/// One value for a pattern.
class FormatValue {
public:
    FormatValue(int value) : value(int64_t(value)) {}
    FormatValue(int64_t value) : value(value) {}
    FormatValue(float value) : value(double(value)) {}
    FormatValue(double value) : value(value) {}
    FormatValue(std::string_view value) : value(value) {}
    FormatValue(const std::string& value) : value(std::string_view(value)) {}
    FormatValue(const char* value) : value(std::string_view(value)) {}

    /// The value in a format: "D2", "n0", "0.00", "000", "#,0" …; plain when it is empty or unknown.
    std::string Write(std::string_view format) const;

private:
    std::variant<int64_t, double, std::string_view> value;
};

/// Fills "{0}", "{0:D2}", "{1:n0}", "{0:0.00}" … with values, always with "," for thousands and "." for decimals.
/// "{{" and "}}" stand for single braces. Whatever cannot be filled stays in the text as it is.
std::string Format(std::string_view pattern, std::span<const FormatValue> values);

template <class... Values>
std::string Format(std::string_view pattern, const Values&... values) {
    if constexpr (sizeof...(Values) == 0) {
        return Format(pattern, std::span<const FormatValue>());
    } else {
        const FormatValue list[] = {FormatValue(values)...};
        return Format(pattern, std::span<const FormatValue>(list));
    }
}

}  // namespace Corvane::Engine
