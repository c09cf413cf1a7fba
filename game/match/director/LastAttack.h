#pragma once

namespace Corvane::KeldarFootball {

class BallController;

/// Delays the end of a period while a team is attacking or the ball is moving.
class LastAttack {
public:
    /// Called when play resumes. If `isTimeUp` is true, one more pass may be received before the period ends.
    void OnPlayResumed(bool isTimeUp) { isFinalPassAllowed = isTimeUp; }
    /// Called when play stops.
    void Reset() { *this = {}; }
    void OnKickOff(bool isTimeUp) {
        OnPlayResumed(isTimeUp);
        isGracePeriodActive = isTimeUp;
    }
    /// Called when a footballer gains the ball.
    void OnBallReceived();
    /// Whether the period may end now. Call this every frame after time is up, with the number of seconds since the
    /// last frame.
    bool UpdateAndCheckIfOver(float deltaTime);

private:
    bool CheckIfAttackIsOver(const BallController& ball);

    bool isFinalPassAllowed = false, isBallInFlight = false, isGracePeriodActive = false;
    float elapsedGraceTime = 0;
};

}  // namespace Corvane::KeldarFootball
