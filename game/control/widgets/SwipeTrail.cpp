#include "game/control/widgets/SwipeTrail.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<SwipeTrail> kSwipeTrail;
}

void SwipeTrail::Describe(Type<SwipeTrail>& type) {
    type.Fields<&SwipeTrail::trailPanel>();
    type.Field("startColor", &SwipeTrail::lemonYellow);
    type.Field("powerColor", &SwipeTrail::redColor);
}

void SwipeTrail::Begin(Vec2 from, bool isThin) {
    constexpr float kWidth = 16, kThinWidth = 11;
    start = from;
    isFollowingFinger = true;
    alpha = 0;
    trailPanel->SetEnabled(true);
    trailPanel->GetObject().GetLayoutRect()->SetSize({0, isThin ? kThinWidth : kWidth});
}

void SwipeTrail::ExtendTo(Vec2 to, float power) {
    const Vec2 from = ScreenToLocal(GetObject(), start), trailVector = ScreenToLocal(GetObject(), to) - from;
    Object& object = trailPanel->GetObject();
    LayoutRect& rect = *object.GetLayoutRect();
    object.SetLocalPosition({from, 0});
    object.SetLocalRotation(glm::angleAxis(std::atan2(trailVector.y, trailVector.x), kForward));
    rect.SetSize({glm::length(trailVector), rect.Size().y});
    trailPanel->style.topColor = lemonYellow;
    trailPanel->style.bottomColor = Lerp(lemonYellow, redColor, power);
    trailPanel->style.middleColor = Lerp(trailPanel->style.topColor, trailPanel->style.bottomColor, 0.5f);
}

void SwipeTrail::ForceHide() {
    isFollowingFinger = false;
    alpha = 0;
    trailPanel->SetEnabled(false);
}

void SwipeTrail::Update() {
    constexpr float kAppearSpeed = 10, kFadeSpeed = 3;
    if (!trailPanel->IsEnabled()) return;
    const float seconds = GetWorld().clock.RealDeltaTime();
    alpha = Clamp01(alpha + seconds * (isFollowingFinger ? kAppearSpeed : -kFadeSpeed));
    trailPanel->color.a = alpha;
    if (alpha <= 0) trailPanel->SetEnabled(false);
}

}  // namespace Corvane::KeldarFootball
