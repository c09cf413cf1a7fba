#include "game/training/levels/shots/DriftingTarget.h"

namespace Corvane::KeldarFootball {

Vec2 DriftingTarget::Reach() const {
    constexpr Vec2 kMouth{15, 5};
    const float half = zone->Size().x / 2;
    return {kMouth.x / 2 - half, kMouth.y - half};
}

Vec3 DriftingTarget::RandomPlace() const {
    const Vec2 reach = Reach();
    Random& random = zone->GetWorld().random;
    const float height = random.Range(zone->Size().x / 2, reach.y);
    return {0, height, random.Range(-reach.x, reach.x)};
}

void DriftingTarget::Begin(PratciseCheckpoint& target) {
    zone = &target;
    const Vec3 from = RandomPlace();
    zone->GetObject().SetLocalPosition(from);
    direction = Normalized(RandomPlace() - from);
}

void DriftingTarget::Move(float way) {
    const Vec2 reach = Reach();
    Object& object = zone->GetObject();
    const Vec3 at = object.LocalPosition() + direction * way;
    object.SetLocalPosition(at);
    const auto turn = [](float& axis, float place, float low, float high) {
        if (place <= low) axis = std::abs(axis);
        if (place >= high) axis = -std::abs(axis);
    };
    turn(direction.y, at.y, zone->Size().x / 2, reach.y);
    turn(direction.z, at.z, -reach.x, reach.x);
}

}  // namespace Corvane::KeldarFootball
