#pragma once

#include "game/pitch/ball/BallController.h"
#include "game/pitch/ball/BallOwner.h"

namespace Corvane::KeldarFootball {

/// Tracks a pass and reports how it ends.
class PassTracker {
public:
    enum class Result {
        None,      ///< no pass yet, or the ball is still moving
        Received,  ///< by another footballer
        Returned,  ///< to the passer
        Stopped,   ///< without an owner; someone may still get the ball
    };
    /// Returns the current state of the pass. Call this every frame. Received and Returned are only reported once.
    Result Update(const BallController& ball, const BallOwner* passer);
    /// True while a ball that was kicked has no new owner.
    bool IsBallFree() const { return isBallFree; }

private:
    bool isBallFree = false;
};

}  // namespace Corvane::KeldarFootball
