#pragma once

namespace Corvane::KeldarFootball {

class SoccerPlayer;
class Team;

namespace AI::v1 {

// Limits for how far forward or back a footballer may go, based on the positions of other footballers. All limits are
// columns of the region grid, counted from the footballer's own goal.

/// The offside line, which is the column of the last opponent in front of the goalkeeper.
int OffsideLineX(const SoccerPlayer& player, const Team& opponents);
/// The column that the footballer must stay ahead of, or -1 if there is no limit. The limit only applies to attackers
/// while their team is defending, and is the column of the foremost midfielder.
int GetFormationLowerY(const SoccerPlayer& player, bool isDefending);
/// The column that the footballer must stay behind. Midfielders must stay behind the hindmost attacker. Defenders must
/// do the same, or stay behind the hindmost midfielder while their team is attacking. Attackers have no limit.
int GetFormationUpperY(const SoccerPlayer& player, bool isDefending);

}  // namespace AI::v1

}  // namespace Corvane::KeldarFootball
