#pragma once

#include <optional>

#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// Simulates the match in GameInfo by the ratings of both teams, and reports it like a played one. With `isWon`,
/// repeats that until the result fits.
MatchReport SimulateMatch(std::optional<bool> isWon = {});
/// Reports the match with a given result, which also counts for achievements and quests. Only a necessary shoot-out is
/// simulated.
MatchReport CompleteMatch(Goals goals);

/// Reports a level as won with `stars`, or as lost if that is 0.
void SimulateLevel(int stars);

}  // namespace Corvane::KeldarFootball
