#pragma once

#include <cstdint>
#include <string_view>

namespace Corvane::Engine {

/// A name as a number, for animator states, parameters and the like. 0 means "no name".
using NameHash = uint32_t;

/// The number of a whole name, from that of its beginning.
constexpr NameHash HashName(NameHash beginning, std::string_view rest) {
    for (const char c : rest) beginning = (beginning ^ uint8_t(c)) * 16777619u;  // FNV-1a
    return beginning ? beginning : 1;
}
constexpr NameHash HashName(std::string_view name) { return name.empty() ? 0 : HashName(2166136261u, name); }

}  // namespace Corvane::Engine
