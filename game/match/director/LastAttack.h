#pragma once

namespace Corvane::KeldarFootball {

class BallController;

/// Lets a period continue after time is up, while a team attacks or the ball is moving.
class LastAttack {
public:
    /// Called when play resumes. If time is already up, a ball in flight may still be received.
    void Begin(bool isTimeUp) { mayBeReceived = isTimeUp; }
    /// Called when play stops.
    void Reset() { *this = {}; }
    void KickOff(bool isTimeUp) {
        Begin(isTimeUp);
        isReceived = isTimeUp;
    }
    /// Called when a footballer gains the ball.
    void Received();
    /// True if the period may end now. Call this every frame once time is up. `seconds` is the time since the last
    /// frame.
    bool IsOver(float seconds);

private:
    bool IsOverWith(const BallController& ball);

    bool mayBeReceived = false, isAwaited = false, isReceived = false;
    float sinceReceived = 0;
};

}  // namespace Corvane::KeldarFootball
