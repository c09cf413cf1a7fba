#pragma once

#include "engine/scene/Object.h"

namespace Corvane::KeldarFootball {

/// Moves an object back and forth along the z axis of its parent.
struct Shuttle {
    float from = -1, to = 1;
    float speed = 1;
    bool goesUp = true;

    void Move(Object& object, float dt) {
        Vec3 position = object.LocalPosition();
        position.z = std::clamp(position.z + (goesUp ? speed : -speed) * dt, from, to);
        if (position.z == from || position.z == to) goesUp = position.z == from;
        object.SetLocalPosition(position);
    }
};

}  // namespace Corvane::KeldarFootball
