#pragma once

#include <optional>

#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// Simulates the match configured in GameInfo, based on the ratings of both teams, and saves the result. If `isWon` is
/// set, repeats the simulation until the player wins (true) or doesn't win (false).
MatchReport SimulateMatch(std::optional<bool> isWon = {});
/// Ends the match configured in GameInfo with the given result. The match also counts towards achievements and quests.
/// If a shoot-out is necessary, its result is random.
MatchReport CompleteMatch(Score goals);

/// Saves the level configured in GameInfo as won with `stars` stars, or as lost if `stars` is 0.
void SimulateLevel(int stars);

}  // namespace Corvane::KeldarFootball
