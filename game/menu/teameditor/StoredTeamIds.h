#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A set of team IDs, stored in GameData as text such as "12,40,".
class StoredTeamIds {
public:
    explicit constexpr StoredTeamIds(std::string_view key) : key(key) {}
    bool Contains(int teamId) const;
    void Add(int teamId) const;
    void Clear() const;

    static const StoredTeamIds Unlocked;  ///< teams that the player can edit
    static const StoredTeamIds Edited;    ///< teams already counted for the achievements

private:
    /// The stored text, or an empty string if it is missing or was tampered with.
    std::string Read() const;
    std::string_view key;
};

}  // namespace Corvane::KeldarFootball
