#pragma once

namespace Corvane::KeldarFootball {

class SoccerPlayer;

/// Prevents an opponent from tackling again right after a tackle.
class TackleCooldown {
public:
    /// Returns whether the opponent is tackling or has tackled in the last two seconds. Call every frame, because this
    /// also turns him towards the ball.
    bool Update(SoccerPlayer& opponent);

private:
    float timeLeft = 0;  // in seconds
};

}  // namespace Corvane::KeldarFootball
