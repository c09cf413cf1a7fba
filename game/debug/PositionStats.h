#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class Team;

/// Measures how the ball and the footballers are distributed over the pitch during a match.
class PositionStats {
public:
    /// Call every frame during play.
    void Update(const Team& home, const Team& away, float dt);
    /// Call when play resumes after an interruption.
    void OnPlayResumed() { wasBallHigh = false; }
    /// All stats in one line:
    ///
    ///     wide         percentage of time that the ball is on the wings
    ///     offline      spread of the defenders' line while the opponents attack in the defenders' half, in units
    ///     highballs    number of high balls, except those caught by a goalkeeper
    ///     below        number of footballers near those balls as they came down
    std::string Summary() const;

private:
    void TrackBackLine(const Team& defending, float dt);
    void TrackHighBall(const Team& home, const Team& away);

    double playTime = 0, ballOnWingTime = 0;
    double defendingTime = 0, lineDeviation = 0;  // lineDeviation in units times seconds
    bool wasBallHigh = false;                     // whether the loose ball has been high since the last kick
    int highBallCount = 0, footballersNearHighBalls = 0;
};

}  // namespace Corvane::KeldarFootball
