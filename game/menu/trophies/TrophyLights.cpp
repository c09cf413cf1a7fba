#include "game/menu/trophies/TrophyLights.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<TrophyLights> kRegistered;
}

void TrophyLights::Add(Object& light) {
    light.SetLocalScale({0, 0, 1});
    lights.emplace_back(&light);
}

void TrophyLights::Update() {
    constexpr int kChance = 2, kOf = 500;  // in a frame
    constexpr float kPerSecond = 2;
    Random& random = GetWorld().looks;
    if (!current) {
        if (!lights.empty() && random.Range(0, kOf) < kChance) {
            current = lights[size_t(random.Range(0, int(lights.size())))];
        }
        return;
    }
    time = Clamp01(time + (isGrowing ? kPerSecond : -kPerSecond) * GetWorld().clock.RealDelta());
    current->SetLocalScale({time, time, 1});
    if (time == 1) isGrowing = false;
    if (time == 0) isGrowing = true, current = nullptr;
}

}  // namespace Corvane::KeldarFootball
