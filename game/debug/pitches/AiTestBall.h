#pragma once

#include "game/pitch/ball/BallController.h"

namespace Corvane::KeldarFootball {

/// The ball of the AI test scene. A kicked ball doesn't count as a pass, so that nobody plays it first time. As usual,
/// the kicker can't take it back immediately.
class AiTestBall : public BallController {
public:
    static void Describe(Engine::Type<AiTestBall>& type);

    bool ignoresPasses = true;  ///< set this to false if the teams' AI treats passes differently from other balls

    void ResetFlags(bool alsoGoal = true) override;
};

}  // namespace Corvane::KeldarFootball
