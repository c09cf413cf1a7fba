#pragma once

#include <optional>

#include "engine/base/Math.h"

namespace Corvane::Engine {

/// A collider of any shape, represented as a box that is extended by `radius` in all directions. A sphere is a point
/// with a radius, a capsule is a line with a radius, and a box has radius 0.
struct RoundedBox {
    Vec3 center{0};
    glm::mat3 axes{1};
    Vec3 halfExtents{0};
    float radius = 0;

    static RoundedBox Sphere(Vec3 center, float radius) { return {.center = center, .radius = radius}; }

    bool IsSphere() const { return halfExtents == kZero; }
    Bounds GetBounds() const;
    /// The closest point on the shape, or `point` itself if it is inside.
    Vec3 ClosestPoint(Vec3 point) const;
};

/// Shapes that are closer than this, in world units, count as touching.
inline constexpr float kContactDistance = 1e-3f;

/// The distance between two shapes.
struct Gap {
    float distance;  ///< negative if they overlap
    Vec3 normal;     ///< points from the second shape to the first
    Vec3 point;      ///< on the second shape
};
Gap MeasureGap(const RoundedBox& first, const RoundedBox& second);
/// The gap between two touching shapes, or nullopt if they don't touch. Faster than MeasureGap, but the depth of an
/// overlap is only approximate.
std::optional<Gap> FindOverlap(const RoundedBox& first, const RoundedBox& second);

struct Impact {
    float distance;  ///< distance travelled until the impact; 0 only if the shapes overlapped at the start
    Vec3 normal, point;
};
/// Moves a shape by `length` along the unit vector `direction`. Returns its first impact on `other`, or nullopt. Shapes
/// that overlap at the start always count as a hit. Shapes that only touch count if they are moving closer together.
std::optional<Impact> Sweep(RoundedBox moving, Vec3 direction, float length, const RoundedBox& other);

}  // namespace Corvane::Engine
