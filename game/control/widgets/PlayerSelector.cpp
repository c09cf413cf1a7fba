#include "game/control/widgets/PlayerSelector.h"

#include "game/control/footballer/Smoothing.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<PlayerSelector> kPlayerSelector;
}

void PlayerSelector::Describe(Type<PlayerSelector>& type) {
    type.LateOrder(100);  // after the camera
    type.Field("topBar", &PlayerSelector::hornyPanelRects).Optional();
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

void PlayerSelector::Show(bool on) {
    if (canvas) canvas->SetEnabled(on);
}

void PlayerSelector::ForceHide(bool hidden) {
    forceHidden = hidden;
    if (hidden) Show(false);
}

void PlayerSelector::SetAnchor(const Object* value) {
    if (value) Show(true);
    anchor = value;
    forcedUpdate = true;
    if (image) image->SetEnabled(value);
}

void PlayerSelector::SetOffsets(float near, float far) {
    minOffsetByCamera = near;
    maxOffsetByCamera = far;
}

float PlayerSelector::Offset(Vec3 eye) const {
    const Vec3 way = anchor->Position() - eye;
    const float near = minDistanceFromCamera * minDistanceFromCamera;
    const float far = maxDistanceFromCamera * maxDistanceFromCamera;
    return Lerp(minOffsetByCamera, maxOffsetByCamera, InverseLerp(near, far, glm::dot(way, way)));
}

/// The highest position for the marker at `x`: at the upper edge of the screen, or below the top bar.
float PlayerSelector::Ceiling(const Object& screen, float x) const {
    const Vec2 half = GetObject().GetRect()->Size() * 0.5f;
    float free = screen.GetRect()->Local().Max().y;
    for (const Object* plate : hornyPanelRects) {
        const auto corners = plate->GetRect()->WorldCorners();
        const Vec3 lowest = screen.PointToLocal(corners[0]), highest = screen.PointToLocal(corners[2]);
        if (x + half.x > lowest.x && x - half.x < highest.x) free = std::min(free, lowest.y);
    }
    return free - half.y;
}

void PlayerSelector::LateStep() {
    const Camera* eye = Camera::Main(GetWorld());
    const Object* screen = GetObject().Parent();
    if (forceHidden || !anchor || !eye || !screen || !screen->GetRect()) return;
    const Area area = screen->GetRect()->Local();
    const Vec2 half = GetObject().GetRect()->Size() * 0.5f;

    const Vec2 seen = eye->WorldToViewport(anchor->Position());
    const Vec2 wanted = area.min + seen * area.size + Vec2(0, Offset(eye->GetObject().Position()));
    const Vec2 lowest = area.min + half, highest(area.Max().x - half.x, Ceiling(*screen, wanted.x));
    const Vec2 target = glm::clamp(wanted, lowest, highest);
    Vec2 place = target;
    if (!std::exchange(forcedUpdate, false)) {
        const Vec2 from(GetObject().LocalPosition());
        for (int axis = 0; axis < 2; ++axis) {
            place[axis] = SmoothDamp(from[axis], target[axis], smoothVelocity[axis], smoothTime, Delta());
        }
    }
    GetObject().SetLocalPosition({place, 0});
    const bool isAbove = wanted.y > area.Max().y - half.y;  // not only behind the top bar
    const float turn = wanted.x > highest.x ? 90 : wanted.x < lowest.x ? -90 : isAbove ? 180 : 0;
    GetObject().SetLocalRotation(glm::angleAxis(Radians(turn), kForward));
}

}  // namespace Corvane::KeldarFootball
