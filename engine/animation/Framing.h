#pragma once

#include "engine/base/Math.h"

namespace Corvane::Engine {

/// A camera's position, rotation and field of view.
struct Framing {
    Vec3 position{0};
    Quat rotation{1, 0, 0, 0};
    float fieldOfView = 0;     ///< in degrees
    float targetDistance = 0;  ///< distance to the target; 0 if unknown

    Vec3 Ahead(float distance) const { return position + rotation * kForward * distance; }
};

/// Interpolates between two framings. The camera orbits their common target, which stays in view, and keeps the horizon
/// level. `turn` is the total yaw in degrees. The caller keeps it between frames, starting with 0, so that the
/// direction of the turn stays the same while both framings move.
Framing Blend(const Framing& from, const Framing& to, float share, float& turn);

/// Follows a point like a critically damped spring, starting at the point.
struct SpringFollower {
    Vec3 at{0}, velocity{0};
    bool hasBegun = false;

    /// `time` is the lag behind a steadily moving point, in seconds; 0: none.
    void Follow(Vec3 point, float time, float seconds);
};

}  // namespace Corvane::Engine
