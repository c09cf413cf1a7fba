#pragma once

#include "game/pitch/ball/BallController.h"

namespace Corvane::KeldarFootball {

class BallOwner;

/// What becomes of a pass.
class PassWatch {
public:
    enum class Fate {
        None,      ///< nobody has passed, or the ball is on its way
        Received,  ///< by anybody else
        Returned,  ///< to who played it
        Stopped,   ///< it lies there, and may still be fetched
    };
    /// To be asked every frame. A pass that has been taken is told once.
    Fate Follow(const BallController& ball, const BallOwner* passer);
    /// The ball has left a foot, and nobody has taken it yet.
    bool IsFree() const { return isFree; }

    /// Whether a free ball may still get to him. One that turns away is given a chance close to him, while it is fast.
    static bool IsPromising(const BallController& ball, const BallOwner& receiver);

private:
    bool isFree = false;
};

}  // namespace Corvane::KeldarFootball
