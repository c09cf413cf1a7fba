#include "game/menu/pieces/Shaker.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<Shaker> kShaker;
constexpr float kSeconds = 0.4f, kSwings = 3, kDegrees = 3;
}  // namespace

void Shaker::Update() {
    if (time < 0) return;
    time += GetWorld().clock.RealDelta();
    const float share = Clamp01(time / kSeconds);
    GetObject().SetLocalRotation(FromEuler({0, 0, kDegrees * (1 - share) * std::sin(share * kSwings * 2 * kPi)}));
    if (share == 1) time = -1;
}

}  // namespace Corvane::KeldarFootball
