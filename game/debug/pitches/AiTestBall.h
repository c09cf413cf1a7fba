#pragma once

#include "game/pitch/ball/BallController.h"

namespace Corvane::KeldarFootball {

/// A ball that no longer counts as passed once it leaves the foot, so nobody plays it with his first touch. As usual,
/// the kicker can't take it right back.
class AiTestBall : public BallController {
public:
    static void Describe(Engine::Type<AiTestBall>& type);

    bool forgetsPasses = true;  ///< false for teams whose AI goes for passed balls rather than others

    void ResetFlags(bool alsoGoal = true) override;
};

}  // namespace Corvane::KeldarFootball
