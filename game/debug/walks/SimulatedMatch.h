#pragma once

#include <optional>

#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// Simulates the match that is set up in GameInfo, based on both teams' ratings, and saves the result as if it had been
/// played. If `isWon` is set, repeats the simulation until the player wins (true) or doesn't win (false).
MatchReport SimulateMatch(std::optional<bool> isWon = {});
/// Ends the match that is set up in GameInfo with a given result, which also counts towards achievements and quests. If
/// a shoot-out is necessary, its result is random.
MatchReport CompleteMatch(Goals goals);

/// Saves the level that is set up in GameInfo as won with `stars`, or as lost if `stars` is 0.
void SimulateLevel(int stars);

}  // namespace Corvane::KeldarFootball
