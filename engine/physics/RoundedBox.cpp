#include "engine/physics/RoundedBox.h"

#include <BulletCollision/CollisionShapes/btBoxShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>

#include "engine/physics/Bullet.h"

namespace Corvane::Engine {

Bounds RoundedBox::GetBounds() const {
    const Vec3 extent = glm::abs(axes[0]) * halfExtents.x + glm::abs(axes[1]) * halfExtents.y +
                        glm::abs(axes[2]) * halfExtents.z + radius;
    return {center - extent, center + extent};
}

Vec3 RoundedBox::ClosestPoint(Vec3 point) const {
    const Vec3 local = (point - center) * axes;
    const Vec3 onBox = center + axes * glm::clamp(local, -halfExtents, halfExtents);
    const float distance = glm::distance(point, onBox);
    return distance <= radius ? point : onBox + (point - onBox) * (radius / distance);
}

namespace {

// The functions below ignore the radius of the boxes.

Gap MeasurePoint(Vec3 point, const RoundedBox& box) {
    const Vec3 local = (point - box.center) * box.axes;
    const Vec3 nearest = glm::clamp(local, -box.halfExtents, box.halfExtents);
    const Vec3 offset = box.axes * (local - nearest);
    const float distance = glm::length(offset);
    if (distance > 1e-5f) return {distance, offset / distance, point - offset};
    // If the point is inside the box, the shortest way out is through the nearest side.
    const Vec3 depth = box.halfExtents - glm::abs(local);
    const int side = depth.x <= depth.y && depth.x <= depth.z ? 0 : depth.y <= depth.z ? 1 : 2;
    const Vec3 normal = box.axes[side] * (local[side] < 0 ? -1.0f : 1.0f);
    return {-depth[side], normal, point + normal * depth[side]};
}

/// The gap between a capsule's centre line and a box. Uses bisection, because the distance has a single minimum along
/// the line.
Gap MeasureLine(const RoundedBox& line, const RoundedBox& box) {
    const Vec3 toEnd = line.axes * line.halfExtents;
    Gap gap = MeasurePoint(line.center, box);
    float t = 0;
    for (float step = 0.5f; step > 1e-6f && gap.distance > 0; step *= 0.5f) {
        t += glm::dot(gap.normal, toEnd) > 0 ? -step : step;
        gap = MeasurePoint(line.center + toEnd * t, box);
    }
    return gap;
}

Gap MeasureBoxes(const RoundedBox& first, const RoundedBox& second) {
    const auto shapeOf = [](const RoundedBox& box) {
        btBoxShape shape(ToBullet(box.halfExtents));
        shape.setMargin(0);
        return shape;
    };
    const btBoxShape firstShape = shapeOf(first), secondShape = shapeOf(second);
    btGjkEpaSolver2::sResults result;
    btGjkEpaSolver2::Distance(&firstShape, ToBulletTransform(first), &secondShape, ToBulletTransform(second),
                              ToBullet(first.center - second.center), result);
    if (result.status == btGjkEpaSolver2::sResults::Separated && result.distance > 1e-5f) {
        const Vec3 point = FromBullet(result.witnesses[1]);
        return {result.distance, (FromBullet(result.witnesses[0]) - point) / result.distance, point};
    }
    const Vec3 direction = Normalized(first.center - second.center);
    return {-2 * kContactDistance, direction == kZero ? kUp : direction, (first.center + second.center) * 0.5f};
}

Gap Reversed(const Gap& gap) { return {gap.distance, -gap.normal, gap.point - gap.normal * gap.distance}; }

/// Subtracts the radii of both shapes from a gap between their boxes.
Gap WithRadii(const Gap& gap, const RoundedBox& first, const RoundedBox& second) {
    return {gap.distance - first.radius - second.radius, gap.normal, gap.point + gap.normal * second.radius};
}

}  // namespace

Gap MeasureGap(const RoundedBox& first, const RoundedBox& second) {
    Gap gap;
    if (first.IsSphere()) {
        gap = MeasurePoint(first.center, second);
    } else if (second.IsSphere()) {
        gap = Reversed(MeasurePoint(second.center, first));
    } else if (first.radius > 0) {
        gap = MeasureLine(first, second);
    } else if (second.radius > 0) {
        gap = Reversed(MeasureLine(second, first));
    } else {
        gap = MeasureBoxes(first, second);
    }
    return WithRadii(gap, first, second);
}

std::optional<Gap> FindOverlap(const RoundedBox& first, const RoundedBox& second) {
    // Fast path: measure the distance from the centre of one box to the other box. For most pairs, it is either so
    // short that the shapes touch, or large enough to prove that they don't.
    const float limit = first.radius + second.radius + kContactDistance;
    const auto isSeparating = [&](const Gap& gap, const RoundedBox& box) {
        return gap.distance - glm::dot(glm::abs(gap.normal * box.axes), box.halfExtents) > limit;
    };
    const Gap fromFirst = MeasurePoint(first.center, second);
    if (fromFirst.distance <= limit) return WithRadii(fromFirst, first, second);
    if (isSeparating(fromFirst, first)) return std::nullopt;
    const Gap fromSecond = MeasurePoint(second.center, first);
    if (fromSecond.distance <= limit) return WithRadii(Reversed(fromSecond), first, second);
    if (isSeparating(fromSecond, second)) return std::nullopt;

    const Gap gap = MeasureGap(first, second);
    return gap.distance <= kContactDistance ? std::optional(gap) : std::nullopt;
}

std::optional<Impact> Sweep(RoundedBox moving, Vec3 direction, float length, const RoundedBox& other) {
    // Newton's method. It never overshoots, because the distance between two convex shapes is a convex function of the
    // distance travelled.
    constexpr int kMaxSteps = 32;
    const Vec3 start = moving.center;
    float travelled = 0;
    for (int step = 0; step < kMaxSteps; ++step) {
        moving.center = start + direction * travelled;
        const Gap gap = MeasureGap(moving, other);
        if (step == 0 && gap.distance < -kContactDistance) return Impact{0, gap.normal, gap.point};
        const float approach = -glm::dot(gap.normal, direction);
        if (approach <= 1e-6f) return std::nullopt;
        const float remaining = std::max(gap.distance, 0.0f);
        if (remaining < kContactDistance) {
            // Clamp `approach`, because dividing by a tiny value would place a grazing impact far beyond the other
            // shape.
            const float distance = travelled + remaining / std::max(approach, 0.1f);
            return Impact{std::max(std::min(distance, length), 1e-6f), gap.normal, gap.point};
        }
        travelled += remaining / approach;
        if (travelled > length) return std::nullopt;
    }
    return std::nullopt;
}

}  // namespace Corvane::Engine
