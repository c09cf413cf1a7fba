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
    /// Returns how the pass has ended, or None. Call every frame. Received and Returned are only reported once.
    Result Update(const BallController& ball, const BallOwner* passer);
    /// Returns whether the ball has been kicked and nobody has it yet.
    bool IsBallFree() const { return isBallFree; }

private:
    bool isBallFree = false;
};

}  // namespace Corvane::KeldarFootball
