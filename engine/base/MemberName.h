#pragma once

#include <string_view>

namespace Corvane::Engine {

/// The name of a data member as in the source code: MemberName<&PowerBar::fill>() is "fill".
template <auto Member>
consteval auto MemberName() {  // auto, because GCC would append the meaning of std::string_view
    // The compiler puts the member at the end of the function's name: "… Member = &PowerBar::fill]".
    const std::string_view name = __PRETTY_FUNCTION__;
    const size_t begin = name.rfind(':') + 1;
    return name.substr(begin, name.size() - 1 - begin);
}

}  // namespace Corvane::Engine
