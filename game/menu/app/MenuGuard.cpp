#include "game/menu/app/MenuGuard.h"

#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<MenuIndicator> kMenuIndicator;
constexpr float kShowDelay = 0.2f, kFadeInTime = 0.15f;
}  // namespace

// ---- Indicator ----

void MenuIndicator::Describe(Type<MenuIndicator>& type) {
    type.Fields<&MenuIndicator::animation, &MenuIndicator::group>();
}

void MenuIndicator::OnCreate() { animation->Hide(); }

void MenuIndicator::Acquire() {
    if (acquireCount++ > 0) return;
    timeSinceAcquired = 0;
    group->alpha = 0;
    animation->Show();
    animation->ResetLoading();
}

void MenuIndicator::AcquireVisible() {
    ++acquireCount;
    timeSinceAcquired = kShowDelay + kFadeInTime;
    group->alpha = 1;
    animation->Show();
}

void MenuIndicator::Release() {
    if (--acquireCount == 0) animation->Hide();
}

void MenuIndicator::Update() {
    if (!IsActive()) return;
    const float dt = GetWorld().clock.RealDelta();
    timeSinceAcquired += dt;
    group->alpha = Clamp01((timeSinceAcquired - kShowDelay) / kFadeInTime);
    animation->UpdateLoading(dt);
}

// ---- Guard ----

MenuGuard::MenuGuard(MainMenu& menu, LoadingType type) : menu(&menu) {
    if (type != LoadingType::None) indicator = type == LoadingType::Main ? menu.loadingAnim : menu.gameModeLoadingAnim;
    ++menu.guardCount;
    if (indicator) indicator->Acquire();
}

MenuGuard::~MenuGuard() {
    if (menu) --menu->guardCount;
    if (indicator) indicator->Release();
}

}  // namespace Corvane::KeldarFootball
