#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// Runs a throw-in, from the moment the ball crosses the touchline until it is back in play.
class ThrowIn {
public:
    explicit ThrowIn(MatchStage& stage) : stage(stage) {}

    Routine Run();
    /// Keeps the footballer controlled by the player away from the touchline during an opponent's throw-in. Otherwise,
    /// he could take the ball from the thrower. Finishes when the ball is back in play.
    Routine KeepPlayerInside();

private:
    void PlacePlayers(SoccerPlayer& taker, Vec3 spot);
    void SpaceOutPlayers(SoccerPlayer& taker);
    void StartAiming(SoccerPlayer& taker);

    MatchStage& stage;
};

}  // namespace Corvane::KeldarFootball
