#include "game/menu/pieces/ComingSoon.h"

#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<ComingSoon> kRegistered;
constexpr float kShakes = 0.4f, kSwings = 3, kDegrees = 3;
}  // namespace

void ComingSoon::Describe(Type<ComingSoon>& type) {
    type.Field("screen", &ComingSoon::screen);
    type.Field("lock", &ComingSoon::lock);
}

void ComingSoon::OnStart() {
    isLocked = !MainMenu::IsBuilt(screen);
    lock->SetActive(isLocked);
    if (!isLocked) return;
    if (auto* button = GetObject().Get<Button>()) button->clicked.Subscribe<&ComingSoon::Shake>(this);
}

void ComingSoon::Shake() { time = 0; }

void ComingSoon::Update() {
    if (time < 0) return;
    time += GetWorld().clock.RealDelta();
    const float share = Clamp01(time / kShakes);
    GetObject().SetLocalRotation(FromEuler({0, 0, kDegrees * (1 - share) * std::sin(share * kSwings * 2 * kPi)}));
    if (share == 1) time = -1;
}

}  // namespace Corvane::KeldarFootball
