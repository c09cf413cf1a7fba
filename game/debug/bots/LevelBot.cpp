#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

void LevelView::RunTo(Vec3 point) const {
    const Vec3 direction = Normalized(Flat(point - ControlledFootballer().Position()));
    touches.PushStick({direction.x, direction.z});
}

Routine LevelView::SlideTowards(Vec3 point) const {
    constexpr float kSwipe = 0.12f, kLength = 20;
    if (!UsesSwipes()) return touches.Tap("Controls/Special", 1);
    const Vec3 from = ControlledFootballer().Position();
    return touches.Swipe(from, from + Normalized(point - from) * kLength, kSwipe, 1);
}

Routine LevelView::ShootAt(Vec3 mark) const {
    constexpr float kHold = 0.3f, kSwipe = 0.2f, kPatience = 0.5f;
    if (UsesSwipes()) return touches.Swipe(Ball().Position(), mark, kSwipe, kPatience);
    RunTo(mark);
    return touches.Hold("Controls/Shoot", kHold, kPatience);
}

Routine LevelView::ChaseBall(float seconds) const {
    constexpr Vec2 kGrass{300, 100};  // any point without controls
    return UsesSwipes() ? touches.Hold(kGrass, seconds, 1) : touches.Hold("Controls/Shoot", seconds, 1);
}

PratciseCheckpoint* LevelView::NextZone() const {
    PratciseCheckpoint* next = nullptr;
    Script().GetObject().ForEach<PratciseCheckpoint>([&](PratciseCheckpoint& zone) {
        if (zone.CanBeEntered() && (!next || zone.intData < next->intData)) next = &zone;
    });
    return next;
}

}  // namespace Corvane::KeldarFootball
