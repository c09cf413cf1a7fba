#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// Makes a goalkeeper pass to a free teammate nearby or, if there is none, play a long ball. Returns true for a long
/// ball. `isGoalKick` is false if he has the ball in his hands.
bool PlayFromGoal(SoccerPlayer& keeper, bool isGoalKick);

/// Puts the ball into play with a goal kick, or with a kick from the goalkeeper's hands.
class GoalkeeperKick {
public:
    explicit GoalkeeperKick(MatchStage& stage) : stage(stage) {}

    Routine RunGoalKick(SoccerPlayer& keeper);
    /// Called when the player has taken a goal kick. Switches control to the teammate nearest to the landing point, and
    /// makes him run to that point.
    void FollowGoalKick();
    Routine RunKickFromHands(SoccerPlayer& keeper);

private:
    void PlaceGoalKick(SoccerPlayer& keeper);
    void AimGoalKick(SoccerPlayer& keeper);
    Routine WaitBeforeKick(SoccerPlayer& keeper);
    void Kick(SoccerPlayer& keeper, bool isGoalKick);

    MatchStage& stage;
};

}  // namespace Corvane::KeldarFootball
