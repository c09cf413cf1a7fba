#pragma once

#include "game/pitch/ball/BallController.h"

namespace Corvane::KeldarFootball {

/// The ball of the AI test scene. By default, kicks don't count as passes, because footballers would otherwise pass the
/// ball on with their first touch.
class AiTestBall : public BallController {
public:
    static void Describe(Engine::Type<AiTestBall>& type);

    bool ignoresPasses = true;  ///< set this to false if the teams' AI treats passes differently from other balls

    void ResetFlags(bool alsoGoal = true) override;
};

}  // namespace Corvane::KeldarFootball
