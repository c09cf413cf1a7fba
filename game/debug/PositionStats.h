#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class Team;

/// Measures how the ball and the footballers are distributed over the pitch during a match.
class PositionStats {
public:
    /// Call every frame during play.
    void Update(const Team& home, const Team& away, float dt);
    /// Call when play was stopped.
    void Interrupt() { wasBallHigh = false; }
    /// All stats in one line:
    ///
    ///     wide         percentage of time with the ball on the wings
    ///     offline      deviation of defenders from their common line, in units, while opponents have the ball in their
    ///     half highballs    number of high balls below        number of footballers below high balls
    std::string Summary() const;

private:
    void TrackBackLine(const Team& defending, float dt);
    void TrackHighBall(const Team& home, const Team& away);

    double seconds = 0, wideSeconds = 0;
    double defendedSeconds = 0, lineDeviation = 0;  // `offLine` in units times seconds
    bool wasBallHigh = false;                       // the loose ball was high since the last kick
    int highBalls = 0, footballersBelow = 0;
};

}  // namespace Corvane::KeldarFootball
