#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// A kick-off: a camera flies to the middle, a tap begins play, and the ball is passed.
class KickOff {
public:
    explicit KickOff(MatchStage& stage) : stage(stage) {}

    /// The team that begins the present period.
    Team& KickoffTeam() const;
    /// Places everybody for a new period, and begins the camera's flight.
    void Place();
    /// Goes on when the camera has arrived.
    Routine AfterFlight();
    /// Waits for the tap that begins play. Everybody must have been placed.
    Routine ByTap();
    /// Whistles, and lets the ball be passed.
    void StartKickoff();

private:
    Routine Kickoff();

    MatchStage& stage;
};

}  // namespace Corvane::KeldarFootball
