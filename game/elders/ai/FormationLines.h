#pragma once

namespace Corvane::KeldarFootball {

class SoccerPlayer;
class Team;

namespace AI::v1 {

// How far up the pitch a footballer may go, by where the others are. Columns of the region grid, counted from the goal
// that his team defends.

/// The last opponent before their keeper: nobody waits for the ball behind him.
int OffsideLineX(const SoccerPlayer& player, const Team& opponents);
/// He may not fall back to this column: for an attacker of a defending team, that of the foremost midfielder. Else -1.
int GetFormationLowerY(const SoccerPlayer& player, bool isDefending);
/// He may not go up to this column: for defenders and midfielders, that of the hindmost man in the line ahead.
/// Attackers may go anywhere.
int GetFormationUpperY(const SoccerPlayer& player, bool isDefending);

}  // namespace AI::v1

}  // namespace Corvane::KeldarFootball
