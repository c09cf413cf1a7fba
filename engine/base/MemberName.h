#pragma once

#include <string_view>

namespace Corvane::Engine {

/// The name of a data member as written in the source code, e.g. "fill" for MemberName<&PowerBar::fill>().
template <auto Member>
// The return type is auto, because GCC would otherwise append the definition of std::string_view to
// __PRETTY_FUNCTION__.
consteval auto MemberName() {
    // The signature ends with the member's name, e.g. "… Member = &PowerBar::fill]".
    const std::string_view name = __PRETTY_FUNCTION__;
    const size_t begin = name.rfind(':') + 1;
    return name.substr(begin, name.size() - 1 - begin);
}

}  // namespace Corvane::Engine
