#pragma once

#include "engine/scene/Object.h"

namespace Corvane::KeldarFootball {

/// Moves an object back and forth along the z axis of its parent.
struct Shuttle {
    float from = -1, to = 1;
    float speed = 1;
    bool goesUp = true;

    void Move(Object& thing, float dt) {
        Vec3 at = thing.LocalPosition();
        at.z = std::clamp(at.z + (goesUp ? speed : -speed) * dt, from, to);
        if (at.z == from || at.z == to) goesUp = at.z == from;
        thing.SetLocalPosition(at);
    }
};

}  // namespace Corvane::KeldarFootball
