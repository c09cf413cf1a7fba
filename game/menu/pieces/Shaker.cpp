#include "game/menu/pieces/Shaker.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<Shaker> kShaker;
constexpr float kShakeTime = 0.4f, kSwingCount = 3, kMaxAngle = 3;
}  // namespace

void Shaker::Update() {
    if (time < 0) return;
    time += GetWorld().clock.RealDelta();
    const float progress = Clamp01(time / kShakeTime);
    GetObject().SetLocalRotation(
        FromEuler({0, 0, kMaxAngle * (1 - progress) * std::sin(progress * kSwingCount * 2 * kPi)}));
    if (progress == 1) time = -1;
}

}  // namespace Corvane::KeldarFootball
