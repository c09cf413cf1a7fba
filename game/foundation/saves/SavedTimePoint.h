#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Stores a point in time in GameData. The functions use UTC seconds since 1970, but the stored value is in units of
/// 100 ns since 1601.
struct SavedTimePoint {
    /// Returns the stored time, or std::nullopt if it is missing, invalid, or was changed outside the game.
    static std::optional<int64_t> Read(std::string_view key);
    static void Write(std::string_view key, int64_t utcSeconds);
};

}  // namespace Corvane::KeldarFootball
