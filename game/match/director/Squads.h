#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class Team;
struct TeamDefinition;
struct TeamJersey;

/// The parameters of CreateSquad.
struct SquadSettings {
    const TeamDefinition* definition = nullptr;
    const TeamJersey *jersey = nullptr, *goalkeeperJersey = nullptr;
    int captainId = 0;  ///< 0 for the default captain
    std::string playerPrefab, gkPrefab;
    bool hasShirtNumbers = true;  ///< false if the shirt numbers are printed later
};

/// Sets up a team and creates its footballers, one per frame to avoid long frames.
Routine CreateSquad(Team& team, SquadSettings settings);

}  // namespace Corvane::KeldarFootball
