#pragma once

#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

/// Whom the player's club meets in a match of the training.
int OpponentOf(const PratciseMatchDefinition& match, int club);

/// From the menu to a level of the training; with a match, to that, in the kit that he wears there. `level` is its node
/// on the map, or the drill itself if no map leads to it.
void StartTraining(MainMenu& menu, int level, const PratciseMatchDefinition* match);

}  // namespace Corvane::KeldarFootball
