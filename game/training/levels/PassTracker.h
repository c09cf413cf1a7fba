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
    /// The result of the pass, or None while it isn't over. Call every frame. Received and Returned are only reported
    /// once.
    Result Update(const BallController& ball, const BallOwner* passer);
    /// Whether the ball has been kicked but not received yet.
    bool IsBallFree() const { return isBallFree; }

private:
    bool isBallFree = false;
};

}  // namespace Corvane::KeldarFootball
