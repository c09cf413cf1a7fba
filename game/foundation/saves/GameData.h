#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Small persistent values, each stored with a hash to detect changes made outside the game.
class GameData {
public:
    /// Reads a value. Returns false if the entry is missing or its hash doesn't match; `value` is set even then.
    static bool GetInt(std::string_view key, int& value);
    static bool GetString(std::string_view key, std::string& value);
    /// The value, or `fallback` if it is missing or its hash doesn't match.
    static int GetIntOr(std::string_view key, int fallback);

    static void SetInt(std::string_view key, int value);
    static void SetString(std::string_view key, std::string_view value);
    static bool HasKey(std::string_view key);
    /// Deletes an entry and its hash. Returns false if the entry didn't exist.
    static bool RemoveKey(std::string_view key);
    /// Saves all changes, see Preferences::Save.
    static bool ApplyChanges();

    static std::string Hash(std::string_view raw);
};

}  // namespace Corvane::KeldarFootball
