#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

void LevelView::RunTo(Vec3 point) const {
    const Vec3 direction = Normalized(Flat(point - ControlledFootballer().Position()));
    thumbs.PushStick({direction.x, direction.z});
}

Routine LevelView::SlideAt(Vec3 point) const {
    constexpr float kSwipe = 0.12f, kLength = 20;
    if (!UsesSwipes()) return thumbs.Tap("Controls/Special", 1);
    const Vec3 from = ControlledFootballer().Position();
    return thumbs.Swipe(from, from + Normalized(point - from) * kLength, kSwipe, 1);
}

Routine LevelView::ShootAt(Vec3 mark) const {
    constexpr float kHold = 0.3f, kSwipe = 0.2f, kPatience = 0.5f;
    if (UsesSwipes()) return thumbs.Swipe(Ball().Position(), mark, kSwipe, kPatience);
    RunTo(mark);
    return thumbs.Hold("Controls/Shoot", kHold, kPatience);
}

Routine LevelView::Press(float seconds) const {
    constexpr Vec2 kGrass{300, 100};  // any point without controls
    return UsesSwipes() ? thumbs.Hold(kGrass, seconds, 1) : thumbs.Hold("Controls/Shoot", seconds, 1);
}

PratciseCheckpoint* LevelView::NextZone() const {
    PratciseCheckpoint* next = nullptr;
    Script().GetObject().ForEach<PratciseCheckpoint>([&](PratciseCheckpoint& zone) {
        if (zone.IsOpen() && (!next || zone.intData < next->intData)) next = &zone;
    });
    return next;
}

}  // namespace Corvane::KeldarFootball
