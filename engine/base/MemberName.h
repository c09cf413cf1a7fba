#pragma once

#include <string_view>

namespace Corvane::Engine {

/// The name of a data member as written in the source code, e.g. "fill" for MemberName<&PowerBar::fill>().
template <auto Member>
// The return type is auto, because GCC would otherwise add the definition of std::string_view to the function's name.
consteval auto MemberName() {
    // The function's name ends with the member, e.g. "… Member = &PowerBar::fill]".
    const std::string_view name = __PRETTY_FUNCTION__;
    const size_t begin = name.rfind(':') + 1;
    return name.substr(begin, name.size() - 1 - begin);
}

}  // namespace Corvane::Engine
