#pragma once

#include "engine/base/Math.h"

namespace Corvane::Engine {

/// A camera's position, rotation and field of view.
struct Framing {
    Vec3 position{0};
    Quat rotation{1, 0, 0, 0};
    float fieldOfView = 0;     ///< in degrees
    float targetDistance = 0;  ///< 0 if unknown

    Vec3 PointAhead(float distance) const { return position + rotation * kForward * distance; }
};

/// Interpolates between two framings. The camera orbits their common target, so that this stays in view, and keeps the
/// horizon level. `turn` is the total yaw in degrees. Start with 0 and pass the same variable every frame: this keeps
/// the direction of the turn while both framings move.
Framing Blend(const Framing& from, const Framing& to, float t, float& turn);

/// Follows a point like a critically damped spring. Starts at the point.
struct SpringFollower {
    Vec3 position{0}, velocity{0};
    bool hasStarted = false;

    /// `time` is the lag behind a steadily moving point, in seconds; 0 for none.
    void Follow(Vec3 point, float time, float seconds);
};

}  // namespace Corvane::Engine
