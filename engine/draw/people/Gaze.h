#pragma once

#include <optional>

#include "engine/animation/Skeleton.h"
#include "engine/scene/Component.h"

namespace Corvane::Engine {

/// Turns the head of a body towards a target. Only changes how the body is displayed, not the gameplay.
class Gaze : public Component {
public:
    static void Describe(Type<Gaze>&) {}
    /// The point to look at in world space, or nullopt to look straight ahead.
    virtual std::optional<Vec3> Target() const = 0;
    void TurnHead(BoneMatrices& bones);

private:
    float yaw = 0, pitch = 0;  // how far the head is turned from its pose, in degrees
    double lastTurnTime = -1;  // when the head was last turned, in seconds
};

}  // namespace Corvane::Engine
