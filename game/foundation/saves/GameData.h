#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Small values that outlive the run, each with a hash that tells whether it was changed outside the game.
class GameData {
public:
    /// The value is handed out in any case; false says that it is missing or its hash does not match.
    static bool GetInt(std::string_view key, int& value);
    static bool GetString(std::string_view key, std::string& value);
    /// The value if it is there and its hash matches, else `otherwise`.
    static int IntOr(std::string_view key, int otherwise);

    static void SetInt(std::string_view key, int value);
    static void SetString(std::string_view key, std::string_view value);
    static bool HasKey(std::string_view key);
    /// False if there was none.
    static bool RemoveKey(std::string_view key);
    /// Writes everything to the disk.
    static bool ApplyChanges();

    static std::string Hash(std::string_view raw);
};

}  // namespace Corvane::KeldarFootball
