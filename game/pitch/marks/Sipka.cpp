#include "game/pitch/marks/Sipka.h"

#include "engine/draw/Models.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/ball/BallOwner.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<Sipka> kSipka;
}

void Sipka::Describe(Type<Sipka>& type) {
    type.Fields<&Sipka::prvaSipka, &Sipka::druhaSipka, &Sipka::red, &Sipka::orange, &Sipka::green>();
}

void Sipka::OnCreate() { height = GetObject().Position().y; }

void Sipka::SetTarget(AbstractController* controller) {
    targetController = controller;
    if (!controller) return;
    ToggleSipkaEnabled(true);  // the arrow is hidden after goals and at the final whistle
    FollowPlayer();
    Rotate(controller->GetObject().Forward(), false);
}

void Sipka::Rotate(Vec3 direction, bool isFromInput) {
    if (Flat(direction) != kZero) GetObject().SetRotation(YawRotation(Yaw(direction)));
    isDirectionFromInput = isFromInput;
}

void Sipka::ToggleSipkaEnabled(bool enabled) {
    prvaSipka->SetEnabled(enabled);
    Sprint(false);
}
void Sipka::Sprint(bool isSprinting) { druhaSipka->SetEnabled(isSprinting && prvaSipka->IsEnabled()); }

void Sipka::StaminaIndication(float stamina) {
    const Color color = stamina <= 0.5f ? Lerp(red, orange, stamina * 2) : Lerp(orange, green, stamina * 2 - 1);
    for (Model* arrow : {prvaSipka.Get(), druhaSipka.Get()}) arrow->materials.front().color = color;
}

void Sipka::LateUpdate() {
    if (!targetController) return;
    FollowPlayer();
    Rotate(TargetDirection(), false);
}

void Sipka::FollowPlayer() {
    const Vec3 position = targetController->GetObject().Position();
    GetObject().SetPosition({position.x, height, position.z});
}

/// The direction in which the arrow should point, or zero to keep its current direction.
Vec3 Sipka::TargetDirection() const {
    const Vec3 from = targetController->GetObject().Position();
    const BallController* ball = BallController::Instance();
    if (ball && targetController->IsLockedOnBall() && !targetController->LockedMovement() &&
        targetController->IsMoving()) {
        const Vec3 direction = Flat((ball->CanBeFocused() ? ball->Position() : ball->Target()) - from);
        return glm::length(direction) > 1 ? direction : kZero;
    }
    const BallOwner* owner = targetController->GetPlayerComponent();
    const FieldObject* focus = owner && owner->IsFocusing() ? owner->FocusTarget() : nullptr;
    if (focus) return focus->Position() - from;
    return isDirectionFromInput ? kZero : targetController->GetObject().Forward();
}

}  // namespace Corvane::KeldarFootball
