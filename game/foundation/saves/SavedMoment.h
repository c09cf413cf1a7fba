#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A moment among the small values (GameData), in UTC seconds since 1970. On the disk it counts steps of 100 ns since
/// 1601.
struct SavedMoment {
    /// None if it is missing, was changed outside the game, or is no time.
    static std::optional<int64_t> Read(std::string_view key);
    static void Write(std::string_view key, int64_t utcSeconds);
};

}  // namespace Corvane::KeldarFootball
