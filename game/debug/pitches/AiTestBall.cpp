#include "game/debug/pitches/AiTestBall.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<AiTestBall> kAiTestBall;
}

void AiTestBall::Describe(Engine::Type<AiTestBall>& type) { type.Base<BallController>(); }

void AiTestBall::ResetFlags(bool /*alsoGoal*/) {
    BallController::ResetFlags();
    if (forgetsPasses) SetIsPassed(false);
}

}  // namespace Corvane::KeldarFootball
