#pragma once

#include "game/catalogue/TeamDefinition.h"

namespace Corvane::KeldarFootball::Utils {

/// A match that nobody plays, by the ratings of both teams. False, and no goals, if either does not exist.
bool AutoPlayGame(int aId, int bId, int& scoreA, int& scoreB);

/// The name of a team's rendered kit.
std::string TeamJerseyRenderName(const TeamDefinition& team, bool home);

}  // namespace Corvane::KeldarFootball::Utils
