#include "game/training/host/HintArrow.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<HintArrow> kHintArrow;
}

void HintArrow::Show(float alpha) {
    currentAlpha = targetAlpha = alpha;
    arrowModel->materials[0].color.a = alpha;
}

void HintArrow::PlaceBetween(Vec3 from, Vec3 to) {
    constexpr float kDistanceShare = 0.25f, kHeight = 0.03f;
    const Vec3 position = glm::mix(from, to, kDistanceShare);
    GetObject().SetPosition({position.x, kHeight, position.z});
    GetObject().SetRotation(YawRotation(Yaw(to - from)));
}

void HintArrow::Update() {
    constexpr float kSpeed = 2;
    if (currentAlpha == targetAlpha) return;
    currentAlpha = MoveTowards(currentAlpha, targetAlpha, kSpeed * GetWorld().clock.RealDeltaTime());
    arrowModel->materials[0].color.a = currentAlpha;
}

}  // namespace Corvane::KeldarFootball
