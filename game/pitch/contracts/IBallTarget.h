#pragma once

#include "engine/base/Math.h"

namespace Corvane::KeldarFootball {

/// A dummy or another target that the ball can knock over. Its object is on the layer "PratciseFluff".
class IBallTarget {
public:
    virtual ~IBallTarget() = default;
    /// True if the ball passes through this target without bouncing off.
    virtual bool CanBallPassThrough() const { return false; }
    /// Called when the ball hits this target. `impulse` acts on the ball; the target receives the opposite impulse.
    virtual void ApplyCollision(Engine::Vec3 point, Engine::Vec3 impulse) = 0;
};

}  // namespace Corvane::KeldarFootball
