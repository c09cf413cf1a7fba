#include "game/control/footballer/DribbleAnchor.h"

#include "engine/animation/Animator.h"
#include "game/foundation/basics/UpdateOrder.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/ball/BallOwner.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<DribbleAnchor> kDribbleAnchor;

bool IsRunning(const AnimatorStateSnapshot& state) {
    return state.name == HashName("jogging") || state.name == HashName("sprint");
}

/// The offset at which the ball is drawn while the footballer is running, relative to its position while he is
/// standing. The ball moves forward with each step.
Vec3 BallOffset(const AnimatorStateSnapshot& run) {
    constexpr float kForward = 0.35f, kStepPush = 0.55f, kSideways = 0.08f, kLeftFootTime = 0.41f;
    // 1 if the left foot is in front, -1 if the right one is.
    const float swing = std::cos(2 * kPi * (run.time - kLeftFootTime));
    return {-kSideways * swing, 0, kForward + kStepPush * swing * swing};
}

}  // namespace

void DribbleAnchor::Describe(Type<DribbleAnchor>& type) { type.SetLateUpdateOrder(LateUpdateOrder::kDribbleAnchor); }

void DribbleAnchor::OnCreate() {
    controller = GetObject().GetInParents<AbstractController>();
    animator = GetObject().GetInParents<Animator>();
    restPosition = GetObject().LocalPosition();
}

Vec3 DribbleAnchor::RunningOffset() const {
    constexpr float kAhead = 0.3f, kPush = 0.25f, kSideways = 0.08f;
    const float side = std::sin(stepTime * kPi), push = std::abs(side);
    return Vec3(kSideways * side, 0, kAhead + kPush * push) * speed;
}

void DribbleAnchor::LateUpdate() {
    if (!controller || !animator) return;
    const AnimatorStateSnapshot current = animator->CurrentState();
    speed = std::min(controller->Speed(), 1.0f);
    stepTime = current.time * 2;          // the running clip has two steps per loop
    GetObject().SetLazyTransform(*this);  // only the anchor of the carrier is usually read

    BallController* ball = controller->GetPlayerComponent()->Ball();
    if (!ball || ball->Parent() != &GetObject()) return;
    const AnimatorStateSnapshot next = animator->NextState();
    const float blend = animator->CurrentTransition().time;
    const float runWeight = (IsRunning(current) ? 1 - blend : 0) + (IsRunning(next) ? blend : 0);
    const Vec3 drawOffset = BallOffset(IsRunning(next) ? next : current) - RunningOffset();
    // Apply the offset with an ease-out, so that the ball moves ahead before the feet do.
    ball->SetDrawOffset(GetObject().Rotation() * drawOffset * (runWeight * (2 - runWeight)));
}

}  // namespace Corvane::KeldarFootball
