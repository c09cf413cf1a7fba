#pragma once

#include "game/catalogue/modes/CareerDatabase.h"

namespace Corvane::KeldarFootball {

/// Completes a node of the training map, unlocks the next ones, and awards XP for levels. Call this after the player
/// has won the node's level or match. Returns false if the node is locked or already completed.
bool CompleteTrainingNode(const CareerDefinition& node);

}  // namespace Corvane::KeldarFootball
