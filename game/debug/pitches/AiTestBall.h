#pragma once

#include "game/pitch/ball/BallController.h"

namespace Corvane::KeldarFootball {

/// A ball that forgets that it was passed as soon as it leaves the foot: nobody plays it first time. Its kicker may not
/// take it right back, as with any ball.
class AiTestBall : public BallController {
public:
    static void Describe(Engine::Type<AiTestBall>& type);

    bool forgetsPasses = true;  ///< off: for teams that run for a passed ball rather than for another

    void ResetFlags(bool alsoGoal = true) override;
};

}  // namespace Corvane::KeldarFootball
