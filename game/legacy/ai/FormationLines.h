#pragma once

namespace Corvane::KeldarFootball {

class SoccerPlayer;
class Team;

namespace AI::v1 {

// Limits for how far forward or back a footballer may go, based on the positions of other footballers. All limits are
// columns of the region grid, counted from the footballer's own goal.

/// The offside line, which is the column of the last opponent in front of the goalkeeper.
int OffsideLineX(const SoccerPlayer& player, const Team& opponents);
/// The column of the foremost midfielder, which attackers must stay ahead of while their team is defending. -1 if the
/// footballer has no such limit.
int GetFormationLowerY(const SoccerPlayer& player, bool isDefending);
/// The column that the footballer must stay behind. For midfielders, this is the column of the hindmost attacker. For
/// defenders, it is the same column while their team is defending, otherwise that of the hindmost midfielder. Attackers
/// have no limit.
int GetFormationUpperY(const SoccerPlayer& player, bool isDefending);

}  // namespace AI::v1

}  // namespace Corvane::KeldarFootball
