#pragma once

#include "game/pitch/ball/BallController.h"

namespace Corvane::KeldarFootball {

/// A ball that no longer counts as passed once it leaves the foot, so that nobody plays it first time. As usual, the
/// kicker can't take it back immediately.
class AiTestBall : public BallController {
public:
    static void Describe(Engine::Type<AiTestBall>& type);

    bool ignoresPasses = true;  ///< false if the teams' AI prefers passed balls to other balls

    void ResetFlags(bool alsoGoal = true) override;
};

}  // namespace Corvane::KeldarFootball
