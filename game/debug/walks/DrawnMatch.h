#pragma once

#include <optional>

#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// Draws what comes of the match that GameInfo asks for, by the ratings of both teams, and reports it as a match does
/// that was played. `isWon`: only a result that says so will do.
MatchReport DrawMatch(std::optional<bool> isWon = {});
/// The same with a result that somebody wants. Only a shoot-out is drawn, where a draw needs one. It counts for all
/// that a played match counts for.
MatchReport SettleMatch(Goals goals);

/// The same for a level: won with so many stars, or lost with none.
void DrawLevel(int stars);

}  // namespace Corvane::KeldarFootball
