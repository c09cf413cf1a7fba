#pragma once

#include "game/catalogue/modes/CareerDatabase.h"

namespace Corvane::KeldarFootball {

/// Call after a win in a level or match of the training map. Completes its node, opens the next ones, awards experience
/// and makes the map advance. Returns false if the node was already completed.
bool CompleteTrainingNode(const CareerDefinition& node);

}  // namespace Corvane::KeldarFootball
