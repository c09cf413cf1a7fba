#include "game/menu/app/MenuGuard.h"

#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<MenuIndicator> kMenuIndicator;
constexpr float kShowDelay = 0.2f, kFadeInTime = 0.15f;
}  // namespace

// ---- Indicator ----

void MenuIndicator::Describe(Type<MenuIndicator>& type) {
    type.Fields<&MenuIndicator::animation, &MenuIndicator::group>();
}

void MenuIndicator::OnCreate() { animation->Hide(); }

void MenuIndicator::Acquire() {
    if (holders++ > 0) return;
    time = 0;
    group->alpha = 0;
    animation->Show();
    animation->ResetLoading();
}

void MenuIndicator::AcquireVisible() {
    ++holders;
    time = kShowDelay + kFadeInTime;
    group->alpha = 1;
    animation->Show();
}

void MenuIndicator::Release() {
    if (--holders == 0) animation->Hide();
}

void MenuIndicator::Update() {
    if (!IsUp()) return;
    const float dt = GetWorld().clock.RealDelta();
    time += dt;
    group->alpha = Clamp01((time - kShowDelay) / kFadeInTime);
    animation->UpdateLoading(dt);
}

// ---- Guard ----

MenuGuard::MenuGuard(MainMenu& menu, LoadingType type) : menu(&menu) {
    if (type != LoadingType::None) indicator = type == LoadingType::Main ? menu.loadingAnim : menu.gameModeLoadingAnim;
    ++menu.guards;
    if (indicator) indicator->Acquire();
}

MenuGuard::~MenuGuard() {
    if (menu) --menu->guards;
    if (indicator) indicator->Release();
}

}  // namespace Corvane::KeldarFootball
