#pragma once

#include <string_view>

namespace Corvane::Engine {

/// The name of a data member as in the source code, e.g. "fill" for MemberName<&PowerBar::fill>().
template <auto Member>
// auto, because GCC would add the definition of std::string_view to the name
consteval auto MemberName() {
    // The function's name ends with the member: "… Member = &PowerBar::fill]".
    const std::string_view name = __PRETTY_FUNCTION__;
    const size_t begin = name.rfind(':') + 1;
    return name.substr(begin, name.size() - 1 - begin);
}

}  // namespace Corvane::Engine
