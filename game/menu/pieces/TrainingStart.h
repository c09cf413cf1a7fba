#pragma once

#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

/// The ID of the team that plays against the player's club in a training match.
int TrainingOpponentOf(const PratciseMatchDefinition& match, int club);

/// Starts a training match, or a training level if `match` is nullptr. `nodeId` is the ID of the node on the training
/// map, or the drill's ID if the level isn't on the map.
void StartTraining(MainMenu& menu, int nodeId, const PratciseMatchDefinition* match);

}  // namespace Corvane::KeldarFootball
