#pragma once

#include "game/catalogue/modes/CareerDatabase.h"

namespace Corvane::KeldarFootball {

/// Completes a node of the training map, opens the next nodes and makes the map advance. Training levels also earn an
/// experience point. Returns false if the node isn't open or was already completed. Call this after the player has won
/// the node's level or match.
bool CompleteTrainingNode(const CareerDefinition& node);

}  // namespace Corvane::KeldarFootball
