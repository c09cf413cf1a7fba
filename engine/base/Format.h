#pragma once

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace Corvane::Engine {

/// A number or a string to insert into a Format pattern.
class FormatValue {
public:
    FormatValue(int value) : value(int64_t(value)) {}
    FormatValue(int64_t value) : value(value) {}
    FormatValue(float value) : value(double(value)) {}
    FormatValue(double value) : value(value) {}
    FormatValue(std::string_view value) : value(value) {}
    FormatValue(const std::string& value) : value(std::string_view(value)) {}
    FormatValue(const char* value) : value(std::string_view(value)) {}

    /// Formats the value with a format such as "D2", "n0", "0.00", "000" or "#,0". Unknown formats are ignored.
    std::string ToString(std::string_view format) const;

private:
    std::variant<int64_t, double, std::string_view> value;
};

/// Replaces placeholders such as "{0}", "{0:D2}", "{1:n0}" and "{0:0.00}" with values. The thousands separator is
/// always "," and the decimal separator ".". "{{" and "}}" are escaped braces. Placeholders without a value stay in the
/// text.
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
