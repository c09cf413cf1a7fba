#include "game/control/footballer/DribbledBall.h"

#include "engine/animation/Animator.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/ball/BallOwner.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<DribbledBall> kDribbledBall;

bool IsRun(const AnimatorState& state) { return state.name == HashName("jogging") || state.name == HashName("sprint"); }

/// Where a runner's ball is drawn, relative to its place while he stands. Each foot that comes forward pushes it ahead.
Vec3 BeforeFeet(const AnimatorState& run) {
    constexpr float kAhead = 0.35f, kPush = 0.55f, kSideways = 0.08f, kLeftFoot = 0.41f;
    const float swing = std::cos(2 * kPi * (run.time - kLeftFoot));  // 1: the left foot is in front, -1: the right one
    return {-kSideways * swing, 0, kAhead + kPush * swing * swing};
}

}  // namespace

void DribbledBall::Describe(Type<DribbledBall>& type) { type.LateOrder(-150); }

void DribbledBall::OnCreate() {
    controller = GetObject().GetInParents<AbstractController>();
    animator = GetObject().GetInParents<Animator>();
    standing = GetObject().LocalPosition();
}

void DribbledBall::LateStep() {
    constexpr float kAhead = 0.3f, kPush = 0.25f, kSideways = 0.08f;
    if (!controller || !animator) return;
    const float pace = std::min(controller->Speed(), 1.0f);
    const float step = animator->Current().time * 2;  // the running clip has two steps per loop
    const float side = std::sin(step * kPi), push = std::abs(side);
    const Vec3 place = Vec3(kSideways * side, 0, kAhead + kPush * push) * pace;
    GetObject().SetLocalPosition(standing + place);

    BallController* ball = controller->GetPlayerComponent()->Ball();
    if (!ball || ball->Parent() != &GetObject()) return;
    const AnimatorState now = animator->Current(), next = animator->Next();
    const float blend = animator->Transition().time;
    const float runs = (IsRun(now) ? 1 - blend : 0) + (IsRun(next) ? blend : 0);
    const Vec3 ahead = BeforeFeet(IsRun(next) ? next : now) - place;
    ball->SetDrawOffset(GetObject().Rotation() * ahead * (runs * (2 - runs)));  // the ball gets there before the feet
}

}  // namespace Corvane::KeldarFootball
