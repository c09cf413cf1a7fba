#include "game/debug/pitches/AiTestBall.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<AiTestBall> kAiTestBall;
}

void AiTestBall::Describe(Engine::Type<AiTestBall>& type) { type.Base<BallController>(); }

void AiTestBall::ResetFlags(bool /*alsoGoal*/) {
    BallController::ResetFlags();
    if (ignoresPasses) SetIsPassed(false);
}

}  // namespace Corvane::KeldarFootball
