#pragma once

#include "engine/base/Math.h"

namespace Corvane::KeldarFootball {

/// An object on the layer "PratciseFluff" that the ball can knock over.
class IBallTarget {
public:
    virtual ~IBallTarget() = default;
    /// True if the ball passes through this target without bouncing off.
    virtual bool CanBallPassThrough() const { return false; }
    /// `impulse` acts on the ball; this target receives the opposite impulse.
    virtual void ApplyCollision(Engine::Vec3 point, Engine::Vec3 impulse) = 0;
};

}  // namespace Corvane::KeldarFootball
