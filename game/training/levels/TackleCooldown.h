#pragma once

namespace Corvane::KeldarFootball {

class SoccerPlayer;

/// The pause after an opponent's missed tackle, before he tries again.
class TackleCooldown {
public:
    /// True during a tackle and for two seconds after it. Call this every frame, because it also turns the opponent
    /// towards the ball. Otherwise he would approach in a curve and miss a carrier who is standing still.
    bool Update(SoccerPlayer& opponent);

private:
    float timeLeft = 0;  // in seconds
};

}  // namespace Corvane::KeldarFootball
