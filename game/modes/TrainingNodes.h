#pragma once

#include "game/catalogue/modes/CareerDatabase.h"

namespace Corvane::KeldarFootball {

/// Call this after a win in a level or match of the training map. Completes its node, opens the next nodes, awards
/// experience points and makes the map advance. Returns false if the node was already completed.
bool CompleteTrainingNode(const CareerDefinition& node);

}  // namespace Corvane::KeldarFootball
