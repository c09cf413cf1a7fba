#pragma once

#include "engine/animation/Clip.h"

namespace Corvane::Engine {

/// Where a body goes while a clip plays, by shares of the clip.
class BodyWay {
public:
    virtual RootMotion Between(float from, float to) const = 0;
    /// Until the pose that is asked for.
    virtual RootMotion Since(float from) const = 0;

protected:
    ~BodyWay() = default;
};

/// Like PoseAt, but planted feet stay on the ground while the body goes its way.
Pose PoseOnGround(std::span<const PoseKey> keys, float share, const BodyWay& way);

}  // namespace Corvane::Engine
