#pragma once

#include <optional>

#include "engine/base/Math.h"

namespace Corvane::Engine {

/// The space that a collider fills: all points within `radius` of a box. The box of a sphere is only a point, that of a
/// capsule a line; a box has radius 0.
struct RoundedBox {
    Vec3 center{0};
    glm::mat3 axes{1};
    Vec3 half{0};
    float radius = 0;

    static RoundedBox Sphere(Vec3 center, float radius) { return {.center = center, .radius = radius}; }

    bool IsSphere() const { return half == kZero; }
    Bounds GetBounds() const;
    /// The point itself when it lies inside.
    Vec3 ClosestPoint(Vec3 point) const;
};

/// Closer than this, two shapes touch.
inline constexpr float kTouching = 1e-3f;

/// What lies between two shapes.
struct Gap {
    float distance;  ///< negative when they overlap
    Vec3 normal;     ///< from the second to the first
    Vec3 point;      ///< on the second
};
Gap Measure(const RoundedBox& first, const RoundedBox& second);
/// None unless they touch. Quicker, but does not say exactly how deep they are in each other.
std::optional<Gap> Overlap(const RoundedBox& first, const RoundedBox& second);

struct Impact {
    float distance;  ///< that the moving shape went; 0 only when it began inside
    Vec3 normal, point;
};
/// Where a shape that moves in a direction of length 1 meets another. One that begins in touch meets it only by going
/// into it.
std::optional<Impact> Sweep(RoundedBox moving, Vec3 direction, float length, const RoundedBox& other);

}  // namespace Corvane::Engine
