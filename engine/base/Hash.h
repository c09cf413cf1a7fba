#pragma once

#include <cstdint>
#include <string_view>

namespace Corvane::Engine {

/// The hash of a name, e.g. of an animator state or parameter. 0 means "no name".
using NameHash = uint32_t;

/// Continues a hash with more characters, so that HashName(HashName("a"), "b") equals HashName("ab").
constexpr NameHash HashName(NameHash beginning, std::string_view rest) {
    for (const char c : rest) beginning = (beginning ^ uint8_t(c)) * 16777619u;  // FNV-1a
    return beginning ? beginning : 1;
}
constexpr NameHash HashName(std::string_view name) { return name.empty() ? 0 : HashName(2166136261u, name); }

}  // namespace Corvane::Engine
