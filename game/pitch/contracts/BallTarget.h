#pragma once

#include "engine/base/Math.h"

namespace Corvane::KeldarFootball {

/// A target that the ball can knock over, such as a training dummy. Its object must be on the layer "PratciseFluff".
class BallTarget {
public:
    virtual ~BallTarget() = default;
    /// Whether the ball passes through this target instead of bouncing off.
    virtual bool CanBallPassThrough() const { return false; }
    /// Called when the ball hits this target. `impulse` acts on the ball; the target receives the opposite impulse.
    virtual void ApplyCollision(Engine::Vec3 point, Engine::Vec3 impulse) = 0;
};

}  // namespace Corvane::KeldarFootball
