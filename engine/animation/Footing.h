#pragma once

#include "engine/animation/Clip.h"

namespace Corvane::Engine {

/// Provides the root motion of a playing clip. Times are normalised (0 to 1).
class RootMotionSource {
public:
    virtual RootMotion Between(float from, float to) const = 0;
    /// The motion from the normalised time `from` to the clip's current time.
    virtual RootMotion Since(float from) const = 0;

protected:
    ~RootMotionSource() = default;
};

/// Computes the pose of a non-looping clip at a normalised time. Unlike PoseAt, it keeps planted feet in place while
/// the body moves.
Pose PoseWithPlantedFeet(std::span<const PoseKey> keys, float time, const RootMotionSource& motion);

}  // namespace Corvane::Engine
