#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Stores small persistent values. Each value has a hash that detects changes made outside the game.
class GameData {
public:
    /// Reads a value. Returns false if it is missing or was modified outside the game. `value` is overwritten even
    /// then.
    static bool GetInt(std::string_view key, int& value);
    static bool GetString(std::string_view key, std::string& value);
    /// The value, or `fallback` if it is missing or was changed outside the game.
    static int GetIntOr(std::string_view key, int fallback);

    static void SetInt(std::string_view key, int value);
    static void SetString(std::string_view key, std::string_view value);
    static bool HasKey(std::string_view key);
    /// Deletes a value and its hash. Returns false if the value didn't exist.
    static bool RemoveKey(std::string_view key);
    /// Saves all changes, see Preferences::SaveInBackground.
    static bool ApplyChanges();

    static std::string Hash(std::string_view raw);
};

}  // namespace Corvane::KeldarFootball
