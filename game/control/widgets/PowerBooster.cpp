#include "game/control/widgets/PowerBooster.h"

#include "game/foundation/basics/UpdateOrder.h"
#include "game/pitch/ball/BallOwner.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<PowerBooster> kPowerBooster;
bool IsZero(Vec3 point) { return glm::dot(point, point) < 1e-10f; }

}  // namespace

void PowerBooster::Describe(Type<PowerBooster>& type) {
    type.Base<GameWindow>();
    type.SetLateUpdateOrder(LateUpdateOrder::kAfterCamera);
    type.Field("fill", &PowerBooster::shotPowerSlider);
    type.Fields<&PowerBooster::red, &PowerBooster::orange, &PowerBooster::green>();
    type.Field("offset", &PowerBooster::positionOffset);
    type.Field("penaltyOffset", &PowerBooster::penaltyPositionOffset);
    type.Field("cornerOffset", &PowerBooster::cornerPositionOffset);
    type.Field("farCornerOffset", &PowerBooster::cornerFarSidePositionOffset);
    type.Field("throwInOffset", &PowerBooster::throwinPositionOffset);
    type.Field("freeKickOffset", &PowerBooster::freekickPositionOffset);
    type.Field("goalKickOffset", &PowerBooster::goalKickPositionOffset);
}

void PowerBooster::OnCreate() { ResetShotPower(); }

// ---- Power ----

void PowerBooster::SetPower(float power) {
    shotPower = Clamp01(power);
    shotPowerSlider->visibleFraction = shotPower;
    SetPowerBoosterColor(shotPower);
}

void PowerBooster::BeginCharging(BallOwner* player, float heldSeconds) {
    SetTarget(player);
    ResetShotPower();
    SetPower(heldSeconds * kShotPowerPerSecond);
}

void PowerBooster::EndCharging() {
    if (!IsHidden()) Hide();
}

void PowerBooster::ResetShotPower() {
    maxSwipeDistance = 0;
    SetPower(0);
}

bool PowerBooster::UpdateShotPower() {
    if (shotPower < 1) SetPower(shotPower + GetWorld().clock.RealDeltaTime() * kShotPowerPerSecond);
    return shotPower >= 1;
}

bool PowerBooster::UpdateShotPowerBySwipe(float swipeDistance) {
    if (shotPower < 1 && swipeDistance > maxSwipeDistance) {
        maxSwipeDistance = swipeDistance;
        SetPower(swipeDistance / maxSwipeViewportDistance);
    }
    return shotPower >= 1;
}

void PowerBooster::SetMaxSwipeViewportDistance(float distance) {
    if (distance > 0) maxSwipeViewportDistance = distance;
}

/// Sets the bar's colour, from green to red. Uses the square of the power, so that the bar only turns red near full
/// power.
void PowerBooster::SetPowerBoosterColor(float power) {
    const float heat = power * power;
    shotPowerSlider->color = heat > 0.5f ? Lerp(orange, red, heat * 2 - 1) : Lerp(green, orange, heat * 2);
}

// ---- Position ----

void PowerBooster::SetTarget(BallOwner* player) {
    if (player) Show();
    targetPlayer = player;
    targetPosition = kZero;
    hasTarget = player;
}

void PowerBooster::SetTarget(Vec3 point) {
    hasTarget = !IsZero(point);
    if (hasTarget) Show();
    targetPosition = point;
}

void PowerBooster::Hide() {
    SetTarget(nullptr);
    GameWindow::Hide();
}

void PowerBooster::SetMode(const SetPiece& setPiece, bool usesSwipes) {
    constexpr Vec2 kSize{140, 25}, kPenaltySize{260, 40};
    currentSetPiece = setPiece;
    isSwipe = usesSwipes;
    if (LayoutRect* rect = GetObject().GetLayoutRect())
        rect->SetSize(currentSetPiece.kind == SetPiece::Penalty ? kPenaltySize : kSize);
}

Vec2 PowerBooster::CurrentPositionOffset() const {
    switch (currentSetPiece.kind) {
        case SetPiece::Penalty:
            return {0, penaltyPositionOffset};
        case SetPiece::Corner:
            return {0, currentSetPiece.corner == StadiumCornerSide::Top && !isSwipe ? cornerFarSidePositionOffset
                                                                                    : cornerPositionOffset};
        case SetPiece::FreeKick:
            return {0, freekickPositionOffset};
        case SetPiece::GoalKick:
            return goalKickPositionOffset;
        case SetPiece::ThrowIn:
            return {0, throwinPositionOffset};
        case SetPiece::None:
            break;
    }
    return {0, positionOffset};
}

/// Keeps the bar below the footballer, but always on the screen.
void PowerBooster::LateUpdate() {
    constexpr float kEdgeMargin = 36;
    const Camera* camera = Camera::Main(GetWorld());
    const Object* screen = GetObject().Parent();
    if (!hasTarget || !camera || !screen || !screen->GetLayoutRect() || (IsZero(targetPosition) && !targetPlayer))
        return;
    const Vec2 viewportPosition =
        camera->WorldToViewport(IsZero(targetPosition) ? targetPlayer->Position() : targetPosition);
    const Rect area = screen->GetLayoutRect()->LocalRect();
    Vec2 position = area.min + viewportPosition * area.size - CurrentPositionOffset();
    position.y = std::max(position.y, area.min.y + kEdgeMargin);
    GetObject().SetLocalPosition({position, 0});
}

}  // namespace Corvane::KeldarFootball
