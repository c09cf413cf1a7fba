#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// Lets a computer's keeper play the ball to a mate who is free near him, else far up the pitch: then it answers true.
bool PlayFromGoal(SoccerPlayer& keeper, bool isGoalKick);

/// A goalkeeper kicks the ball into play: off the grass after it has gone over his goal line, or out of his hands.
class KeepersKick {
public:
    explicit KeepersKick(MatchStage& stage) : stage(stage) {}

    Routine GoalKick(SoccerPlayer& keeper);
    /// Gives the human the footballer who is nearest to where his goal kick comes down, and sends him there.
    void FollowGoalKick();
    Routine FromHands(SoccerPlayer& keeper);

private:
    void PlaceGoalKick(SoccerPlayer& keeper);
    void AimGoalKick(SoccerPlayer& keeper);
    Routine LookUp(SoccerPlayer& keeper);
    void Kick(SoccerPlayer& keeper, bool isGoalKick);

    MatchStage& stage;
};

}  // namespace Corvane::KeldarFootball
