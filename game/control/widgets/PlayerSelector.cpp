#include "game/control/widgets/PlayerSelector.h"

#include "game/control/footballer/Smoothing.h"
#include "game/foundation/basics/UpdateOrder.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<PlayerSelector> kPlayerSelector;
}

void PlayerSelector::Describe(Type<PlayerSelector>& type) {
    type.SetLateUpdateOrder(LateUpdateOrder::kAfterCamera);
    type.Field("topBar", &PlayerSelector::topBarPanels).MarkOptional();
    type.Field("minDistance", &PlayerSelector::minDistanceFromCamera);
    type.Field("maxDistance", &PlayerSelector::maxDistanceFromCamera);
    type.Field("nearOffset", &PlayerSelector::minOffsetByCamera);
    type.Field("farOffset", &PlayerSelector::maxOffsetByCamera);
    type.Fields<&PlayerSelector::smoothTime>();
}

void PlayerSelector::OnCreate() {
    canvas = GetObject().GetInParents<Canvas>();
    image = GetObject().Get<Graphic>();
    image->SetEnabled(bool(anchor));
}

void PlayerSelector::Show(bool isVisible) {
    if (canvas) canvas->SetEnabled(isVisible);
}

void PlayerSelector::ForceHide(bool hidden) {
    forceHidden = hidden;
    if (hidden) Show(false);
}

void PlayerSelector::SetAnchor(const Object* newAnchor) {
    if (newAnchor) Show(true);
    anchor = newAnchor;
    shouldSnapToAnchor = true;
    if (image) image->SetEnabled(newAnchor);
}

void PlayerSelector::SetOffsets(float nearOffset, float farOffset) {
    minOffsetByCamera = nearOffset;
    maxOffsetByCamera = farOffset;
}

float PlayerSelector::OffsetAboveAnchor(Vec3 cameraPosition) const {
    const Vec3 toAnchor = anchor->Position() - cameraPosition;
    const float near = minDistanceFromCamera * minDistanceFromCamera;
    const float far = maxDistanceFromCamera * maxDistanceFromCamera;
    return Lerp(minOffsetByCamera, maxOffsetByCamera, InverseLerp(near, far, glm::dot(toAnchor, toAnchor)));
}

/// The highest y coordinate that the marker can have at `x` without leaving the screen or overlapping the top bar.
float PlayerSelector::MaxVisibleY(const Object& screen, float x) const {
    const Vec2 halfSize = GetObject().GetLayoutRect()->Size() * 0.5f;
    float maxY = screen.GetLayoutRect()->LocalRect().Max().y;
    for (const Object* panel : topBarPanels) {
        const auto corners = panel->GetLayoutRect()->WorldCorners();
        const Vec3 lowest = screen.PointToLocal(corners[0]), highest = screen.PointToLocal(corners[2]);
        if (x + halfSize.x > lowest.x && x - halfSize.x < highest.x) maxY = std::min(maxY, lowest.y);
    }
    return maxY - halfSize.y;
}

void PlayerSelector::LateUpdate() {
    const Camera* camera = Camera::Main(GetWorld());
    const Object* screen = GetObject().Parent();
    if (forceHidden || !anchor || !camera || !screen || !screen->GetLayoutRect()) return;
    const Rect area = screen->GetLayoutRect()->LocalRect();
    const Vec2 halfSize = GetObject().GetLayoutRect()->Size() * 0.5f;

    const Vec2 viewportPosition = camera->WorldToViewport(anchor->Position());
    const Vec2 unclamped =
        area.min + viewportPosition * area.size + Vec2(0, OffsetAboveAnchor(camera->GetObject().Position()));
    const Vec2 lowest = area.min + halfSize, highest(area.Max().x - halfSize.x, MaxVisibleY(*screen, unclamped.x));
    const Vec2 target = glm::clamp(unclamped, lowest, highest);
    Vec2 position = target;
    if (!std::exchange(shouldSnapToAnchor, false)) {
        const Vec2 from(GetObject().LocalPosition());
        for (int axis = 0; axis < 2; ++axis) {
            position[axis] = SmoothDamp(from[axis], target[axis], smoothVelocity[axis], smoothTime, DeltaTime());
        }
    }
    GetObject().SetLocalPosition({position, 0});
    // True if the footballer is above the top edge of the screen, not just behind the top bar.
    const bool isAbove = unclamped.y > area.Max().y - halfSize.y;
    const float rotation = unclamped.x > highest.x ? 90 : unclamped.x < lowest.x ? -90 : isAbove ? 180 : 0;
    GetObject().SetLocalRotation(glm::angleAxis(Radians(rotation), kForward));
}

}  // namespace Corvane::KeldarFootball
