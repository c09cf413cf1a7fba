#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// Makes an AI goalkeeper pass to a free teammate nearby or, if there is none, play a long ball. Returns true for a
/// long ball.
bool PlayFromGoal(SoccerPlayer& keeper, bool isGoalKick);

/// Puts the ball into play with a goal kick, or with a kick out of the goalkeeper's hands.
class GoalkeeperKick {
public:
    explicit GoalkeeperKick(MatchStage& stage) : stage(stage) {}

    Routine RunGoalKick(SoccerPlayer& keeper);
    /// Called when the player has taken a goal kick. Switches control to the teammate nearest to where the ball will
    /// land, and sends him there.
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
