#include "game/legacy/menu/TrophyLights.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<TrophyLights> kTrophyLights;
}

void TrophyLights::Add(Object& light) {
    light.SetLocalScale({0, 0, 1});
    lights.emplace_back(&light);
}

void TrophyLights::Update() {
    constexpr int kChanceNumerator = 2, kChanceDenominator = 500;  // per frame
    constexpr float kPerSecond = 2;
    if (!current) {
        if (GetWorld().visualRandom.Range(0, kChanceDenominator) < kChanceNumerator) Choose();
        return;
    }
    time = Clamp01(time + (isGrowing ? kPerSecond : -kPerSecond) * GetWorld().clock.RealDelta());
    current->SetLocalScale({time, time, 1});
    if (time == 1) isGrowing = false;
    if (time == 0) isGrowing = true, current = nullptr;
}

void TrophyLights::Choose() {
    std::vector<Ref<Object>> activeLights;
    std::ranges::copy_if(lights, std::back_inserter(activeLights),
                         [](const Ref<Object>& light) { return light->IsActive(); });
    if (!activeLights.empty())
        current = activeLights[size_t(GetWorld().visualRandom.Range(0, int(activeLights.size())))];
}

}  // namespace Corvane::KeldarFootball
