#pragma once

namespace Corvane::KeldarFootball {

class SoccerPlayer;

/// Makes an opponent pause for two seconds after each tackle.
class TackleCooldown {
public:
    /// Whether the opponent is tackling or still pausing. Call every frame, because this also turns him towards the
    /// ball.
    bool Update(SoccerPlayer& opponent);

private:
    float timeLeft = 0;  // in seconds
};

}  // namespace Corvane::KeldarFootball
