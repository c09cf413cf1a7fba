#pragma once

#include <cstdint>
#include <string_view>

namespace Corvane::Engine {

/// A name as a number, for animator states, parameters and the like. 0 means "no name".
using NameHash = uint32_t;

constexpr NameHash HashName(std::string_view name) {
    if (name.empty()) return 0;
    uint32_t hash = 2166136261u;  // FNV-1a
    for (const char c : name) hash = (hash ^ uint8_t(c)) * 16777619u;
    return hash ? hash : 1;
}
/// The number of a whole name, from that of its beginning.
constexpr NameHash HashName(NameHash beginning, std::string_view rest) {
    for (const char c : rest) beginning = (beginning ^ uint8_t(c)) * 16777619u;
    return beginning ? beginning : 1;
}

}  // namespace Corvane::Engine
