#pragma once

#include <optional>

#include "engine/base/Math.h"

namespace Corvane::Engine {

/// The volume of a collider: all points within `radius` of a box. For a sphere that box is a point, for a capsule a
/// line; box colliders have radius 0.
struct RoundedBox {
    Vec3 center{0};
    glm::mat3 axes{1};
    Vec3 half{0};
    float radius = 0;

    static RoundedBox Sphere(Vec3 center, float radius) { return {.center = center, .radius = radius}; }

    bool IsSphere() const { return half == kZero; }
    Bounds GetBounds() const;
    /// Returns the point itself if it is inside.
    Vec3 ClosestPoint(Vec3 point) const;
};

/// Two shapes that are closer than this touch.
inline constexpr float kTouching = 1e-3f;

/// The distance between two shapes.
struct Gap {
    float distance;  ///< negative if they overlap
    Vec3 normal;     ///< points from the second to the first
    Vec3 point;      ///< on the second shape
};
Gap Measure(const RoundedBox& first, const RoundedBox& second);
/// Returns nothing unless the shapes touch. Faster than Measure, but the depth of an overlap isn't exact.
std::optional<Gap> Overlap(const RoundedBox& first, const RoundedBox& second);

struct Impact {
    float distance;  ///< that the moving shape covered; 0 only if it started inside
    Vec3 normal, point;
};
/// Where a moving shape hits another one. `direction` must have length 1. Shapes that touch at the start only hit if
/// they move into each other.
std::optional<Impact> Sweep(RoundedBox moving, Vec3 direction, float length, const RoundedBox& other);

}  // namespace Corvane::Engine
