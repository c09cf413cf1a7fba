#pragma once

#include "engine/scene/Object.h"

namespace Corvane::KeldarFootball {

/// Moves an object back and forth along the z axis of its parent.
struct PingPongMotion {
    float minZ = -1, maxZ = 1;
    float speed = 1;
    bool isIncreasing = true;

    void Move(Object& object, float dt) {
        Vec3 position = object.LocalPosition();
        position.z = std::clamp(position.z + (isIncreasing ? speed : -speed) * dt, minZ, maxZ);
        if (position.z == minZ || position.z == maxZ) isIncreasing = position.z == minZ;
        object.SetLocalPosition(position);
    }
};

}  // namespace Corvane::KeldarFootball
