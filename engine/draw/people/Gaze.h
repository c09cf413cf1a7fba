#pragma once

#include <optional>

#include "engine/animation/Skeleton.h"
#include "engine/scene/Component.h"

namespace Corvane::Engine {

/// Turns the head of the body on its object towards something. It is reckoned when the body is drawn, and nothing that
/// rules read changes.
class Gaze : public Component {
public:
    static void Describe(Type<Gaze>&) {}
    /// A point of the world; none: he looks ahead.
    virtual std::optional<Vec3> Target() const = 0;
    void Turn(BoneMatrices& bones);

private:
    float yaw = 0, pitch = 0;  // degrees that the head is turned from its pose
    double turnedAt = -1;      // seconds
};

}  // namespace Corvane::Engine
