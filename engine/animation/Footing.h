#pragma once

#include "engine/animation/Clip.h"

namespace Corvane::Engine {

/// The root motion of a playing clip. Times are normalised (0 to 1).
class RootMotionSource {
public:
    virtual RootMotion Between(float from, float to) const = 0;
    /// The motion from `from` to the time of the requested pose.
    virtual RootMotion Since(float from) const = 0;

protected:
    ~RootMotionSource() = default;
};

/// Like PoseAt for a clip that doesn't loop, but keeps planted feet in place while the body moves.
Pose PoseWithPlantedFeet(std::span<const PoseKey> keys, float share, const RootMotionSource& motion);

}  // namespace Corvane::Engine
