#include "game/menu/pieces/InputFieldCustom.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<InputFieldCustom> kInputFieldCustom;
constexpr Color kInactive{1, 1, 1, 0}, kActive{1, 1, 1, 0.16f}, kCaptain = Color::Hex(0xffb400, 0.5f);
constexpr float kPerSecond = 15;
}  // namespace

void InputFieldCustom::Describe(Engine::Type<InputFieldCustom>& type) {
    type.Base<TextField>();
    type.Fields<&InputFieldCustom::light>();
}

void InputFieldCustom::OnPointerClick(const PointerEvent& event) {
    const bool wasWriting = IsWriting();
    TextField::OnPointerClick(event);
    if (IsWriting() && !wasWriting) clicked.Raise();
}

void InputFieldCustom::Update() {
    TextField::Update();
    const bool isActive = isLit || IsPressed() || IsWriting();
    const Color wanted = !isActive ? kInactive : isCaptain ? kCaptain : kActive;
    light->color = Lerp(light->color, wanted, GetWorld().clock.RealDelta() * kPerSecond);
}

}  // namespace Corvane::KeldarFootball
