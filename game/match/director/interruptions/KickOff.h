#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// A kick-off: a camera flies to the middle, a tap begins play, and the ball is passed.
class KickOff {
public:
    explicit KickOff(MatchStage& stage) : stage(stage) {}

    /// The team that begins the present period.
    Team& KickoffTeam() const;
    /// Places everybody for a new period, and begins the flight.
    void Place();
    Routine AfterFlight();
    /// Once everybody stands where he should: after a goal, too.
    Routine ByTap();
    void StartKickoff();

private:
    Routine Kickoff();

    MatchStage& stage;
};

}  // namespace Corvane::KeldarFootball
