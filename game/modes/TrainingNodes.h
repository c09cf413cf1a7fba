#pragma once

#include "game/catalogue/modes/CareerDatabase.h"

namespace Corvane::KeldarFootball {

/// Call this after the player has won a level or match of the training map. Completes its node, opens the next ones,
/// and awards XP for levels. Returns false if the node is locked or already completed.
bool CompleteTrainingNode(const CareerDefinition& node);

}  // namespace Corvane::KeldarFootball
