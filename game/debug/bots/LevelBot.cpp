#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

void LevelContext::RunTo(Vec3 point) const {
    const Vec3 direction = Normalized(Flat(point - ControlledFootballer().Position()));
    touches.PushStick({direction.x, direction.z});
}

Routine LevelContext::SlideTowards(Vec3 point) const {
    constexpr float kSwipeTime = 0.12f, kSwipeLength = 20;
    if (!UsesSwipes()) return touches.Tap("Controls/Special", 1);
    const Vec3 from = ControlledFootballer().Position();
    return touches.Swipe(from, from + Normalized(point - from) * kSwipeLength, kSwipeTime, 1);
}

Routine LevelContext::ShootAt(Vec3 point) const {
    constexpr float kHoldTime = 0.3f, kSwipeTime = 0.2f, kTimeout = 0.5f;
    if (UsesSwipes()) return touches.Swipe(Ball().Position(), point, kSwipeTime, kTimeout);
    RunTo(point);
    return touches.Hold("Controls/Shoot", kHoldTime, kTimeout);
}

Routine LevelContext::ChaseBall(float seconds) const {
    constexpr Vec2 kEmptyPoint{300, 100};  // any point on the screen without controls
    return UsesSwipes() ? touches.Hold(kEmptyPoint, seconds, 1) : touches.Hold("Controls/Shoot", seconds, 1);
}

PratciseCheckpoint* LevelContext::NextCheckpoint() const {
    PratciseCheckpoint* next = nullptr;
    LevelData().GetObject().ForEach<PratciseCheckpoint>([&](PratciseCheckpoint& zone) {
        if (zone.CanBeEntered() && (!next || zone.intData < next->intData)) next = &zone;
    });
    return next;
}

}  // namespace Corvane::KeldarFootball
