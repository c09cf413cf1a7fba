// Part of QuickMatchPlayerModel: rotating the footballer with a drag.

#include "engine/base/Math.h"
#include "game/menu/pieces/teams/QuickMatchPlayerModel.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kDegreesPerUnit = 0.2f;
constexpr float kSeconds = 1;  // for spinning on, and for turning back

/// Converts pixels to layout units, which are independent of the resolution.
float InLayout(const Object& object, Vec2 pixels) {
    return pixels.x / object.GetInParents<Canvas>()->Root().ScaleFactor();
}

}  // namespace

/// The angle at which he faces the player, turned slightly towards the centre of the screen.
float QuickMatchPlayerModel::DesignYaw() const {
    constexpr float kAhead = 180, kInward = 15;
    return teamSide == TeamSide::Away ? kAhead + kInward : kAhead - kInward;
}

void QuickMatchPlayerModel::OnPointerClick(const PointerEvent&) {
    if (!turning.isDragged) CycleKitType();
}

void QuickMatchPlayerModel::OnBeginDrag(const PointerEvent& event) {
    if (isHidden) return;
    turning.isDragged = true;
    turning.speed = 0;
    turning.fingerX = InLayout(GetObject(), event.position);
}

void QuickMatchPlayerModel::OnDrag(const PointerEvent& event) {
    if (!turning.isDragged) return;
    const float x = InLayout(GetObject(), event.position);
    turning.speed = (turning.fingerX - x) * kDegreesPerUnit;
    turning.yaw += turning.speed;
    turning.fingerX = x;
}

void QuickMatchPlayerModel::OnEndDrag(const PointerEvent&) {
    if (!turning.isDragged) return;
    turning.isDragged = false;
    turning.isSpinning = true;
    turning.timer = kSeconds;
}

void QuickMatchPlayerModel::TurnBack() {
    turning.timer = std::max(turning.timer - GetWorld().clock.RealDelta(), 0.0f);
    const float share = std::sin(turning.timer / kSeconds * kPi / 2);
    const float away = WrapAngle(turning.yaw - DesignYaw());
    if (turning.isSpinning) {
        turning.yaw += turning.speed * share;
        if (turning.timer > 0) return;
        turning.isSpinning = false;
        if (away != 0) turning.timer = kSeconds;
    } else {
        turning.yaw = DesignYaw() + away * SmoothStep(share);
    }
}

}  // namespace Corvane::KeldarFootball
