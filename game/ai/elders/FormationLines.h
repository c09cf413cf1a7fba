#pragma once

namespace Corvane::KeldarFootball {

class SoccerPlayer;
class Team;

namespace AI::v1 {

// How far up the pitch a footballer may go, by where the others are. Columns of the region grid, counted from the goal
// that his team defends.

/// The last opponent before their keeper: nobody waits for the ball behind him.
int OffsideLineX(const SoccerPlayer& player, const Team& opponents);
/// He stays ahead of this column: forwards of the midfield, while the team defends. -1 where nothing holds him.
int GetFormationLowerY(const SoccerPlayer& player, bool isDefending);
/// He stays behind this one: everybody behind the line ahead of his. Beyond the pitch where nothing holds him.
int GetFormationUpperY(const SoccerPlayer& player, bool isDefending);

}  // namespace AI::v1

}  // namespace Corvane::KeldarFootball
