#include "game/training/host/HintArrow.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<HintArrow> kHintArrow;
}

void HintArrow::Show(float alpha) {
    shown = goal = alpha;
    picture->materials[0].color.a = alpha;
}

void HintArrow::PointFrom(Vec3 from, Vec3 to) {
    constexpr float kDistanceShare = 0.25f, kHeight = 0.03f;
    const Vec3 position = glm::mix(from, to, kDistanceShare);
    GetObject().SetPosition({position.x, kHeight, position.z});
    GetObject().SetRotation(AroundY(Yaw(to - from)));
}

void HintArrow::Update() {
    constexpr float kSpeed = 2;
    if (shown == goal) return;
    shown = MoveTowards(shown, goal, kSpeed * GetWorld().clock.RealDelta());
    picture->materials[0].color.a = shown;
}

}  // namespace Corvane::KeldarFootball
