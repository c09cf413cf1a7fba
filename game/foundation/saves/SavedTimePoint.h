#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A point in time that is stored in GameData. The functions use UTC seconds since 1970; the stored value is in units
/// of 100 ns since 1601.
struct SavedTimePoint {
    /// The stored time, or empty if the entry is missing or invalid, or was changed outside the game.
    static std::optional<int64_t> Read(std::string_view key);
    static void Write(std::string_view key, int64_t utcSeconds);
};

}  // namespace Corvane::KeldarFootball
