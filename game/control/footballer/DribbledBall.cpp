#include "game/control/footballer/DribbledBall.h"

#include "engine/animation/Animator.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<DribbledBall> kDribbledBall;
}

void DribbledBall::Describe(Type<DribbledBall>& type) { type.LateOrder(-150); }  // before the ball is moved there

void DribbledBall::OnCreate() {
    controller = GetObject().GetInParents<AbstractController>();
    animator = GetObject().GetInParents<Animator>();
    standing = GetObject().LocalPosition();
}

void DribbledBall::LateStep() {
    constexpr float kAhead = 0.3f, kPush = 0.25f, kSideways = 0.08f;
    if (!controller || !animator) return;
    const float pace = std::min(controller->Speed(), 1.0f);
    const float step = animator->Current().time * 2;  // running takes two steps in each round of its clip
    const float side = std::sin(step * kPi), push = std::abs(side);
    GetObject().SetLocalPosition(standing + Vec3(kSideways * side, 0, kAhead + kPush * push) * pace);
}

}  // namespace Corvane::KeldarFootball
