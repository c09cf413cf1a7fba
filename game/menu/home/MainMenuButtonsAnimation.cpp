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
        shines.push_back({shine, shine->GetRect()->Position().x});
    }
}

void MainMenuButtonsAnimation::DefaultPositions() {
    for (const Shine& streak : shines) ResetShine(streak);
}

/// Moves a light streak back to its start position, and deactivates it until the next animation.
void MainMenuButtonsAnimation::ResetShine(const Shine& streak) {
    streak.object->GetRect()->SetPosition({streak.defaultX, 0});
    streak.object->SetActive(false);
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
    while (const Shine* streak = PickRandomShine()) {
        co_await AnimateShine(*streak);
        co_await Seconds(GetWorld().visualRandom.Range(kMinPause, kMaxPause));
    }
}

Routine MainMenuButtonsAnimation::AnimateShine(Shine streak) {
    Rect& rect = *streak.object->GetRect();
    streak.object->SetActive(true);
    for (float time = 0; time < kSweepTime; time += World::Get().clock.DeltaTime()) {
        rect.SetPosition({std::lerp(streak.defaultX, -streak.defaultX, time / kSweepTime), 0});
        co_await NextFrame();
    }
    ResetShine(streak);
}

}  // namespace Corvane::KeldarFootball
