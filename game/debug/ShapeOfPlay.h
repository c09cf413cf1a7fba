#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class Team;

/// Where the ball and the footballers of a match are, as one sees it from above.
class ShapeOfPlay {
public:
    /// Call it once a frame of play.
    void Watch(const Team& home, const Team& away, float dt);
    /// Call it when play was stopped.
    void Interrupt() { wasHigh = false; }
    /// All figures in one line: the share of time that the ball is wide of the pitch's long axis; how many units the
    /// defenders stand off their common line while opponents have the ball in their half; how many balls came down from
    /// high, and how many footballers stood below them all together.
    std::string Summary() const;

private:
    void WatchBackLine(const Team& defending, float dt);
    void WatchHighBall(const Team& home, const Team& away);

    double seconds = 0, wideSeconds = 0;
    double defendedSeconds = 0, offLine = 0;  // `offLine` in units times seconds
    bool wasHigh = false;                     // the free ball, since somebody kicked it
    int highBalls = 0, below = 0;
};

}  // namespace Corvane::KeldarFootball
