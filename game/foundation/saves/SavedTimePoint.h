#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Reads and writes a timestamp in GameData. The functions use Unix time in seconds, but the stored value counts 100 ns
/// intervals since 1601.
struct SavedTimePoint {
    /// The stored time, or std::nullopt if it is missing, invalid or has been tampered with.
    static std::optional<int64_t> Read(std::string_view key);
    static void Write(std::string_view key, int64_t unixSeconds);
};

}  // namespace Corvane::KeldarFootball
