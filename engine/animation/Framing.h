#pragma once

#include "engine/base/Math.h"

namespace Corvane::Engine {

/// A camera's position, rotation and field of view.
struct Framing {
    Vec3 position{0};
    Quat rotation{1, 0, 0, 0};
    float fieldOfView = 0;     ///< in degrees
    float targetDistance = 0;  ///< distance to the camera's target; 0 if unknown

    Vec3 PointAhead(float distance) const { return position + rotation * kForward * distance; }
};

/// Interpolates between two camera framings. The camera orbits their common target, so that the target stays in view
/// and the horizon stays level.
///
/// `totalYaw` keeps the direction of the turn consistent across frames. Initialise it to 0, and pass the same variable
/// in every frame of a transition.
Framing Blend(const Framing& from, const Framing& to, float t, float& totalYaw);

/// Smoothly follows a moving point, using a critically damped spring. The first update jumps to the point.
struct SpringFollower {
    Vec3 position{0}, velocity{0};
    bool hasStarted = false;

    /// Moves towards `point`. `lag` is the delay in seconds when following a point at constant speed (0 = no
    /// smoothing), and `seconds` is the elapsed time.
    void Follow(Vec3 point, float lag, float seconds);
};

}  // namespace Corvane::Engine
