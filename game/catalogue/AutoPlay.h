#pragma once

#include "game/catalogue/TeamDefinition.h"

namespace Corvane::KeldarFootball::Utils {

/// Simulates a match from the ratings of both teams. Returns false and a score of 0:0 if either team doesn't exist.
bool AutoPlayGame(int aId, int bId, int& scoreA, int& scoreB);

std::string TeamJerseyRenderName(const TeamDefinition& team, bool home);

}  // namespace Corvane::KeldarFootball::Utils
