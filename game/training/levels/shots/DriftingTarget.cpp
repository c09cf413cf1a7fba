#include "game/training/levels/shots/DriftingTarget.h"

namespace Corvane::KeldarFootball {

Vec2 DriftingTarget::MaxOffset() const {
    constexpr Vec2 kGoalMouth{15, 5};
    const float halfSize = zone->Size().x / 2;
    return {kGoalMouth.x / 2 - halfSize, kGoalMouth.y - halfSize};
}

Vec3 DriftingTarget::RandomPosition() const {
    const Vec2 maxOffset = MaxOffset();
    Random& random = zone->GetWorld().random;
    const float height = random.Range(zone->Size().x / 2, maxOffset.y);
    return {0, height, random.Range(-maxOffset.x, maxOffset.x)};
}

void DriftingTarget::Begin(PratciseCheckpoint& target) {
    zone = &target;
    const Vec3 from = RandomPosition();
    zone->GetObject().SetLocalPosition(from);
    direction = Normalized(RandomPosition() - from);
}

void DriftingTarget::Move(float distance) {
    const Vec2 maxOffset = MaxOffset();
    Object& object = zone->GetObject();
    const Vec3 position = object.LocalPosition() + direction * distance;
    object.SetLocalPosition(position);
    const auto bounce = [](float& axis, float value, float low, float high) {
        if (value <= low) axis = std::abs(axis);
        if (value >= high) axis = -std::abs(axis);
    };
    bounce(direction.y, position.y, zone->Size().x / 2, maxOffset.y);
    bounce(direction.z, position.z, -maxOffset.x, maxOffset.x);
}

}  // namespace Corvane::KeldarFootball
