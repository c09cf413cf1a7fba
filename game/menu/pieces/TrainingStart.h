#pragma once

#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

/// The ID of the team that the player's club faces in a training match.
int TrainingOpponentOf(const PratciseMatchDefinition& match, int club);

/// Starts a training level, or `match` if it isn't nullptr, in the kit chosen for the training. `nodeId`: the level's
/// node on the map, or the drill's ID if it isn't on a map.
void StartTraining(MainMenu& menu, int nodeId, const PratciseMatchDefinition* match);

}  // namespace Corvane::KeldarFootball
