#include "game/menu/home/MainMenuButtonsAnimation.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<MainMenuButtonsAnimation> kMainMenuButtonsAnimation;
constexpr float kFirstDelay = 2, kMinPause = 3, kMaxPause = 5, kSweepTime = 1;
}  // namespace

void MainMenuButtonsAnimation::Describe(Type<MainMenuButtonsAnimation>& type) {
    type.Field("streaks", &MainMenuButtonsAnimation::buttonShine);
}

void MainMenuButtonsAnimation::Show() {
    Init();
    StopAllRoutines();
    DefaultPositions();
    StartRoutine(RepeatShine());
}

void MainMenuButtonsAnimation::Hide() {
    StopAllRoutines();
    DefaultPositions();
}

void MainMenuButtonsAnimation::Init() {
    if (!shines.empty()) return;
    for (const Ref<Object>& shine : buttonShine) {
        shines.push_back({shine, shine->GetLayoutRect()->Position().x});
    }
}

void MainMenuButtonsAnimation::DefaultPositions() {
    for (const Shine& shine : shines) ResetShine(shine);
}

/// Moves a shine back to its start position, and deactivates it until the next animation.
void MainMenuButtonsAnimation::ResetShine(const Shine& shine) {
    shine.object->GetLayoutRect()->SetPosition({shine.defaultX, 0});
    shine.object->SetActive(false);
}

const MainMenuButtonsAnimation::Shine* MainMenuButtonsAnimation::PickRandomShine() {
    const int count = int(shines.size());
    if (count == 0) return nullptr;
    const int index = lastNum < 0 || count == 1 ? GetWorld().visualRandom.Range(0, count)
                                                : (lastNum + GetWorld().visualRandom.Range(1, count)) % count;
    return &shines[size_t(lastNum = index)];
}

Routine MainMenuButtonsAnimation::RepeatShine() {
    co_await Seconds(kFirstDelay);
    while (const Shine* shine = PickRandomShine()) {
        co_await AnimateShine(*shine);
        co_await Seconds(GetWorld().visualRandom.Range(kMinPause, kMaxPause));
    }
}

Routine MainMenuButtonsAnimation::AnimateShine(Shine shine) {
    LayoutRect& rect = *shine.object->GetLayoutRect();
    shine.object->SetActive(true);
    for (float time = 0; time < kSweepTime; time += World::Get().clock.DeltaTime()) {
        rect.SetPosition({std::lerp(shine.defaultX, -shine.defaultX, time / kSweepTime), 0});
        co_await NextFrame();
    }
    ResetShine(shine);
}

}  // namespace Corvane::KeldarFootball
