#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// Runs a kick-off, which starts when the player taps. At the start of a period, the camera first flies to the centre
/// spot.
class KickOff {
public:
    explicit KickOff(MatchStage& stage) : stage(stage) {}

    Team& KickoffTeam() const;
    /// Places both teams for a new period and starts the camera flight.
    void PlacePlayers();
    /// Called when the camera flight has ended.
    Routine ContinueAfterCameraFlight();
    /// Waits for a tap, and then starts play. Both teams must already be in place.
    Routine StartOnTap();
    /// Blows the whistle and makes the kicking team pass the ball.
    void StartKickoff();

private:
    Routine PlayKickoff();

    MatchStage& stage;
};

}  // namespace Corvane::KeldarFootball
