#pragma once

#include <optional>

#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// Simulates the match in GameInfo based on both teams' ratings, and reports it as if it had been played. If `isWon` is
/// set, repeats the simulation until the result matches.
MatchReport SimulateMatch(std::optional<bool> isWon = {});
/// Reports the match with a given result, which also counts towards achievements and quests. Only a shoot-out is
/// simulated, if one is necessary.
MatchReport CompleteMatch(Goals goals);

/// Reports a level as won with `stars`, or as lost if `stars` is 0.
void SimulateLevel(int stars);

}  // namespace Corvane::KeldarFootball
