#include "game/legacy/menu/TrophyLights.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<TrophyLights> kTrophyLights;
}

void TrophyLights::AddLight(Object& light) {
    light.SetLocalScale({0, 0, 1});
    lights.emplace_back(&light);
}

void TrophyLights::Update() {
    constexpr int kChanceNumerator = 2, kChanceDenominator = 500;  // per frame
    constexpr float kPerSecond = 2;
    if (!currentLight) {
        if (GetWorld().visualRandom.Range(0, kChanceDenominator) < kChanceNumerator) PickLight();
        return;
    }
    scale = Clamp01(scale + (isGrowing ? kPerSecond : -kPerSecond) * GetWorld().clock.RealDeltaTime());
    currentLight->SetLocalScale({scale, scale, 1});
    if (scale == 1) isGrowing = false;
    if (scale == 0) isGrowing = true, currentLight = nullptr;
}

void TrophyLights::PickLight() {
    std::vector<Ref<Object>> activeLights;
    std::ranges::copy_if(lights, std::back_inserter(activeLights),
                         [](const Ref<Object>& light) { return light->IsActive(); });
    if (!activeLights.empty())
        currentLight = activeLights[size_t(GetWorld().visualRandom.Range(0, int(activeLights.size())))];
}

}  // namespace Corvane::KeldarFootball
