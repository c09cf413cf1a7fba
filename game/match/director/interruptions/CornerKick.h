#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// Runs a corner kick, from the whistle until the ball is kicked.
class CornerKick {
public:
    explicit CornerKick(MatchStage& stage) : stage(stage) {}

    /// Runs a corner kick taken by `team`. `side` is the end of the pitch, and `corner` is one of the two corners at
    /// that end.
    Routine Run(Team& team, FieldSide side, StadiumCornerSide corner);

private:
    void PlacePlayers(SoccerPlayer& taker, FieldSide side, StadiumCornerSide cornerSide);
    void SwitchCamera(Vec3 spot, float heading);
    Routine KeepPlayerFromBall();

    MatchStage& stage;
};

}  // namespace Corvane::KeldarFootball
