#pragma once

namespace Corvane::KeldarFootball {

class SoccerPlayer;
class Team;

namespace AI::v1 {

// Limits for how far forward or back a footballer may go, based on the positions of other footballers. All limits are
// columns of the region grid, counted from the footballer's own goal.

/// The column of the last opponent in front of the opposing goalkeeper. Beyond it, the footballer would be offside.
int OffsideLineX(const SoccerPlayer& player, const Team& opponents);
/// The footballer must stay ahead of this column. For the attackers of a defending team, it is the column of the
/// foremost midfielder, otherwise -1.
int GetFormationLowerY(const SoccerPlayer& player, bool isDefending);
/// The footballer must stay behind this column. For midfielders and the defenders of a defending team, it is the column
/// of the hindmost attacker. For other defenders, it is the column of the hindmost midfielder. Attackers have no limit.
int GetFormationUpperY(const SoccerPlayer& player, bool isDefending);

}  // namespace AI::v1

}  // namespace Corvane::KeldarFootball
