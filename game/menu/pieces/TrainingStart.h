#pragma once

#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

/// Returns the ID of the team that the player's club faces in a training match.
int TrainingOpponentOf(const PratciseMatchDefinition& match, int club);

/// Starts a training level or, if `match` isn't nullptr, a training match. `nodeId` is the ID of its node on the
/// training map, or of the drill if it isn't on the map.
void StartTraining(MainMenu& menu, int nodeId, const PratciseMatchDefinition* match);

}  // namespace Corvane::KeldarFootball
