#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// What follows when the ball has gone over a side line, until somebody has thrown it in.
class ThrowIn {
public:
    explicit ThrowIn(MatchStage& stage) : stage(stage) {}

    Routine Run();
    /// While the opponents throw in, the steered footballer may run, but not beyond the line: there he would take the
    /// ball off the thrower. Ends when the ball is inside.
    Routine KeepInside();

private:
    void Place(SoccerPlayer& taker, Vec3 spot);
    void MakeRoom(SoccerPlayer& taker);
    void Aim(SoccerPlayer& taker);

    MatchStage& stage;
};

}  // namespace Corvane::KeldarFootball
