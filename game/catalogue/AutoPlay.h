#pragma once

#include "game/catalogue/TeamDefinition.h"

namespace Corvane::KeldarFootball::Utils {

/// Simulates a match based on the ratings of both teams. If either team doesn't exist, sets the score to 0:0 and
/// returns false.
bool AutoPlayGame(int aId, int bId, int& scoreA, int& scoreB);

std::string TeamJerseyRenderName(const TeamDefinition& team, bool isHome);

}  // namespace Corvane::KeldarFootball::Utils
