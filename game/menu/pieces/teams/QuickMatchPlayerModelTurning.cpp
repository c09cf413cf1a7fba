// Part of QuickMatchPlayerModel: rotating the footballer with a drag.

#include "engine/base/Math.h"
#include "game/menu/pieces/teams/QuickMatchPlayerModel.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kDegreesPerUnit = 0.2f;
constexpr float kTurnTime = 1;  // in seconds, for spinning after a drag and for turning back

/// Converts a horizontal distance from pixels to layout units, which don't depend on the resolution.
float ToLayoutX(const Object& object, Vec2 pixels) {
    return pixels.x / object.GetInParents<Canvas>()->RootCanvas().ScaleFactor();
}

}  // namespace

/// The angle at which the footballer faces the player, turned slightly towards the centre of the screen.
float QuickMatchPlayerModel::DefaultYaw() const {
    constexpr float kFacingPlayer = 180, kInwardAngle = 15;
    return teamSide == TeamSide::Away ? kFacingPlayer + kInwardAngle : kFacingPlayer - kInwardAngle;
}

void QuickMatchPlayerModel::OnPointerClick(const PointerEvent&) {
    if (!rotation.isDragged) CycleKitType();
}

void QuickMatchPlayerModel::OnBeginDrag(const PointerEvent& event) {
    if (isHidden) return;
    rotation.isDragged = true;
    rotation.speed = 0;
    rotation.fingerX = ToLayoutX(GetObject(), event.position);
}

void QuickMatchPlayerModel::OnDrag(const PointerEvent& event) {
    if (!rotation.isDragged) return;
    const float x = ToLayoutX(GetObject(), event.position);
    rotation.speed = (rotation.fingerX - x) * kDegreesPerUnit;
    rotation.yaw += rotation.speed;
    rotation.fingerX = x;
    rotation.lastMoveTime = GetWorld().clock.RealTime();
}

void QuickMatchPlayerModel::OnEndDrag(const PointerEvent&) {
    constexpr double kRest = 0.1;  // in seconds; if the finger rests this long before it is lifted, he doesn't spin
    if (!rotation.isDragged) return;
    if (GetWorld().clock.RealTime() - rotation.lastMoveTime > kRest) rotation.speed = 0;
    rotation.isDragged = false;
    rotation.isSpinning = true;
    rotation.timer = kTurnTime;
}

void QuickMatchPlayerModel::UpdateRotation() {
    rotation.timer = std::max(rotation.timer - GetWorld().clock.RealDeltaTime(), 0.0f);
    const float share = std::sin(rotation.timer / kTurnTime * kPi / 2);
    const float offset = WrapAngle(rotation.yaw - DefaultYaw());
    if (rotation.isSpinning) {
        rotation.yaw += rotation.speed * share;
        if (rotation.timer > 0) return;
        rotation.isSpinning = false;
        if (offset != 0) rotation.timer = kTurnTime;
    } else {
        rotation.yaw = DefaultYaw() + offset * SmoothStep(share);
    }
}

}  // namespace Corvane::KeldarFootball
