#pragma once

namespace Corvane::KeldarFootball {

class SoccerPlayer;
class Team;

namespace AI::v1 {

// Limits for how far forward or back a footballer may go, based on the positions of other footballers. All limits are
// columns of the region grid, counted from the footballer's own goal.

/// Returns the offside line, which is the column of the last opponent in front of the goalkeeper.
int OffsideLineX(const SoccerPlayer& player, const Team& opponents);
/// Returns the column that the footballer must stay ahead of, or -1 if there is no limit. Only attackers have a limit,
/// while their team is defending: the foremost midfielder's column.
int GetFormationLowerY(const SoccerPlayer& player, bool isDefending);
/// Returns the column that the footballer must stay behind. For midfielders and defenders, this is the hindmost
/// attacker's column. While their team is attacking, defenders must stay behind the hindmost midfielder instead.
/// Attackers have no limit.
int GetFormationUpperY(const SoccerPlayer& player, bool isDefending);

}  // namespace AI::v1

}  // namespace Corvane::KeldarFootball
