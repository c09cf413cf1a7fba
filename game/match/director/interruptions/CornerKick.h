#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// A corner kick, from the whistle until it is taken.
class CornerKick {
public:
    explicit CornerKick(MatchStage& stage) : stage(stage) {}

    /// Runs a corner kick that `team` takes. `side` is the half in which it is taken.
    Routine Run(Team& team, FieldSide side, StadiumCornerSide corner);

private:
    void PlacePlayers(SoccerPlayer& taker, FieldSide side, StadiumCornerSide cornerSide);
    void SwitchCamera(Vec3 spot, float heading);
    Routine KeepPlayerFromBall();

    MatchStage& stage;
};

}  // namespace Corvane::KeldarFootball
