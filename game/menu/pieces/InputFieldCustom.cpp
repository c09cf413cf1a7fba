#include "game/menu/pieces/InputFieldCustom.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<InputFieldCustom> kInputFieldCustom;
constexpr Color kInactive{1, 1, 1, 0}, kActive{1, 1, 1, 0.16f}, kCaptain = Color::FromHex(0xffb400, 0.5f);
constexpr float kFadeSpeed = 15;
}  // namespace

void InputFieldCustom::Describe(Engine::Type<InputFieldCustom>& type) {
    type.Base<TextField>();
    type.Fields<&InputFieldCustom::light>();
}

void InputFieldCustom::OnPointerClick(const PointerEvent& event) {
    const bool wasWriting = IsEditing();
    TextField::OnPointerClick(event);
    if (IsEditing() && !wasWriting) Clicked.Raise();
}

void InputFieldCustom::Update() {
    TextField::Update();
    const bool isActive = isLit || IsPressed() || IsEditing();
    const Color target = !isActive ? kInactive : isCaptain ? kCaptain : kActive;
    light->color = Lerp(light->color, target, GetWorld().clock.RealDeltaTime() * kFadeSpeed);
}

}  // namespace Corvane::KeldarFootball
