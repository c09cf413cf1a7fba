#pragma once

#include <string>

namespace Corvane::KeldarFootball {

/// A footballer of the game, whichever teams he plays for.
struct PlayerDefinition {
    int id = 0;
    int faceId = 0;
    std::string firstName, lastName;
    int nationality = 0;
};

/// A place in a squad: who plays for which team, and his shirt number there.
struct TeamPlayerDefinition {
    int playerId = 0;
    int teamId = 0;  ///< 0 or less: no team
    int jerseyNumber = 9;
    bool isCaptain = false;
    const PlayerDefinition* refPlayer = nullptr;  ///< set by the database that hands this out
};

}  // namespace Corvane::KeldarFootball
