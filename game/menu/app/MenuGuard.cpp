#include "game/menu/app/MenuGuard.h"

#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<LoadingIndicator> kLoadingIndicator;
constexpr float kShowDelay = 0.2f, kFadeInTime = 0.15f;
}  // namespace

// ---- Indicator ----

void LoadingIndicator::Describe(Type<LoadingIndicator>& type) {
    type.Fields<&LoadingIndicator::animation, &LoadingIndicator::group>();
}

void LoadingIndicator::OnCreate() { animation->Hide(); }

void LoadingIndicator::Show() {
    if (showRequestCount++ > 0) return;
    timeSinceShowRequest = 0;
    group->alpha = 0;
    animation->Show();
    animation->ResetLoading();
}

void LoadingIndicator::ShowImmediately() {
    ++showRequestCount;
    timeSinceShowRequest = kShowDelay + kFadeInTime;
    group->alpha = 1;
    animation->Show();
}

void LoadingIndicator::Hide() {
    if (--showRequestCount == 0) animation->Hide();
}

void LoadingIndicator::Update() {
    if (!IsActive()) return;
    const float dt = GetWorld().clock.RealDeltaTime();
    timeSinceShowRequest += dt;
    group->alpha = Clamp01((timeSinceShowRequest - kShowDelay) / kFadeInTime);
    animation->UpdateLoading(dt);
}

// ---- Guard ----

MenuGuard::MenuGuard(MainMenu& menu, LoadingType type) : menu(&menu) {
    if (type != LoadingType::None) indicator = type == LoadingType::Main ? menu.loadingAnim : menu.gameModeLoadingAnim;
    ++menu.buttonBlockCount;
    if (indicator) indicator->Show();
}

MenuGuard::~MenuGuard() {
    if (menu) --menu->buttonBlockCount;
    if (indicator) indicator->Hide();
}

}  // namespace Corvane::KeldarFootball
