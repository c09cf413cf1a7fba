/*
 * Swings the object three times around z within 0.4 seconds, with an amplitude that fades from 3
 * degrees to 0.
 */
#include "game/menu/pieces/Shaker.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<Shaker> kShaker;
constexpr float kShakeTime = 0.4f, kSwingCount = 3, kMaxAngle = 3;
}  // namespace

void Shaker::Update() {
    if (timeSinceStart < 0) return;
    timeSinceStart += GetWorld().clock.RealDeltaTime();
    const float progress = Clamp01(timeSinceStart / kShakeTime);
    GetObject().SetLocalRotation(
        FromEuler({0, 0, kMaxAngle * (1 - progress) * std::sin(progress * kSwingCount * 2 * kPi)}));
    // The angle has just reached 0, so the object comes to rest unrotated.
    if (progress == 1) timeSinceStart = -1;
}

}  // namespace Corvane::KeldarFootball
