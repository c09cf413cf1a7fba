#pragma once

#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

/// The ID of the team that plays against the player's club in a training match.
int TrainingOpponentOf(const PratciseMatchDefinition& match, int club);

/// Starts a training match or, if `match` is nullptr, a training level. `nodeId` is the ID of its node on the training
/// map or, if it isn't on the map, the ID of its drill.
void StartTraining(MainMenu& menu, int nodeId, const PratciseMatchDefinition* match);

}  // namespace Corvane::KeldarFootball
