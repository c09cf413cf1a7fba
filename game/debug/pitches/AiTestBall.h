#pragma once

#include "game/pitch/ball/BallController.h"

namespace Corvane::KeldarFootball {

/// A ball that stops counting as passed once it leaves the foot, so nobody plays it first time. As usual, the kicker
/// can't take it right back.
class AiTestBall : public BallController {
public:
    static void Describe(Engine::Type<AiTestBall>& type);

    bool ignoresPasses = true;  ///< false if the teams' AI prefers passed balls to others

    void ResetFlags(bool alsoGoal = true) override;
};

}  // namespace Corvane::KeldarFootball
