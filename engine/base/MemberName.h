#pragma once

#include <string_view>

namespace Corvane::Engine {

/// The name of a data member as the code writes it: MemberName<&PowerBar::fill>() is "fill".
template <auto Member>
consteval auto MemberName() {  // auto, or GCC adds what std::string_view means
    // The compiler spells the member at the end of the function's name: "… Member = &PowerBar::fill]".
    const std::string_view name = __PRETTY_FUNCTION__;
    const size_t begin = name.rfind(':') + 1;
    return name.substr(begin, name.size() - 1 - begin);
}

}  // namespace Corvane::Engine
