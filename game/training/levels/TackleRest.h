#pragma once

namespace Corvane::KeldarFootball {

class SoccerPlayer;

/// The moment that an opponent in a level needs after a tackle that missed, before he tries again.
class TackleRest {
public:
    /// True while he tackles, and for two seconds after that. Ask in every frame: it also turns him to the ball then,
    /// so that he comes straight at it afterwards. In a curve he would run past a carrier who stands still.
    bool Holds(SoccerPlayer& opponent);

private:
    float left = 0;  // seconds
};

}  // namespace Corvane::KeldarFootball
