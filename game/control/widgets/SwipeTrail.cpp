#include "game/control/widgets/SwipeTrail.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<SwipeTrail> kSwipeTrail;
}

void SwipeTrail::Describe(Type<SwipeTrail>& type) {
    type.Fields<&SwipeTrail::band>();
    type.Field("startColor", &SwipeTrail::lemonYellow);
    type.Field("powerColor", &SwipeTrail::redColor);
}

void SwipeTrail::Begin(Vec2 from, bool isThin) {
    constexpr float kWidth = 16, kThinWidth = 11;
    start = from;
    isTrailing = true;
    alpha = 0;
    band->SetEnabled(true);
    band->GetObject().GetRect()->SetSize({0, isThin ? kThinWidth : kWidth});
}

void SwipeTrail::ExtendTo(Vec2 to, float power) {
    const Vec2 from = ScreenToRect(GetObject(), start), trailVector = ScreenToRect(GetObject(), to) - from;
    Object& object = band->GetObject();
    Rect& rect = *object.GetRect();
    object.SetLocalPosition({from, 0});
    object.SetLocalRotation(glm::angleAxis(std::atan2(trailVector.y, trailVector.x), kForward));
    rect.SetSize({glm::length(trailVector), rect.Size().y});
    band->style.topColor = lemonYellow;
    band->style.bottomColor = Lerp(lemonYellow, redColor, power);
    band->style.middleColor = Lerp(band->style.topColor, band->style.bottomColor, 0.5f);
}

void SwipeTrail::ForceHide() {
    isTrailing = false;
    alpha = 0;
    band->SetEnabled(false);
}

void SwipeTrail::Update() {
    constexpr float kAppearSpeed = 10, kFadeSpeed = 3;
    if (!band->IsEnabled()) return;
    const float seconds = GetWorld().clock.RealDelta();
    alpha = Clamp01(alpha + seconds * (isTrailing ? kAppearSpeed : -kFadeSpeed));
    band->color.a = alpha;
    if (alpha <= 0) band->SetEnabled(false);
}

}  // namespace Corvane::KeldarFootball
