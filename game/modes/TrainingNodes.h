#pragma once

#include "game/catalogue/modes/CareerDatabase.h"

namespace Corvane::KeldarFootball {

/// Call this after a win in a level or match of the training map. Completes its node, opens the next nodes, awards an
/// experience point unless the level is special, and makes the map advance. Returns false if the node isn't open or was
/// already completed.
bool CompleteTrainingNode(const CareerDefinition& node);

}  // namespace Corvane::KeldarFootball
