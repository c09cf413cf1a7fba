#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// A kick-off: the camera flies to the centre spot, a tap starts play, and the ball is passed.
class KickOff {
public:
    explicit KickOff(MatchStage& stage) : stage(stage) {}

    Team& KickoffTeam() const;
    /// Places everybody for a new period and starts the camera's flight.
    void Place();
    /// Continues when the camera has arrived.
    Routine AfterFlight();
    /// Waits for the tap that starts play. Everybody must already be in place.
    Routine StartOnTap();
    /// Blows the whistle and has the ball passed.
    void StartKickoff();

private:
    Routine Kickoff();

    MatchStage& stage;
};

}  // namespace Corvane::KeldarFootball
