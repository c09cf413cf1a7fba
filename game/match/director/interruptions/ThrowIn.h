#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// A throw-in, from the moment the ball has crossed a touchline until it is thrown.
class ThrowIn {
public:
    explicit ThrowIn(MatchStage& stage) : stage(stage) {}

    Routine Run();
    /// While the opponents take a throw-in, keeps the controlled footballer away from the touchline, because he could
    /// otherwise take the ball off the thrower. Ends when the ball is back in play.
    Routine KeepPlayerInside();

private:
    void PlacePlayers(SoccerPlayer& taker, Vec3 spot);
    void SpaceOutPlayers(SoccerPlayer& taker);
    void StartAiming(SoccerPlayer& taker);

    MatchStage& stage;
};

}  // namespace Corvane::KeldarFootball
