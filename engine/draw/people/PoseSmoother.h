#pragma once

#include <vector>

#include "engine/animation/Pose.h"

namespace Corvane::Engine {

/// Smooths sudden changes of the pose in which a body is displayed: falls, and jumps of the upper body.
class PoseSmoother {
public:
    /// Replaces `pose`, which is the pose of the current frame, with the one to display. `movement` is how far the
    /// object has moved since the last frame, in its local space. `maxFallSpeed` is the speed limit for falling to the
    /// side, in degrees per second; 0: no limit. Returns true while the displayed body differs from its pose.
    bool Smooth(Pose& pose, Vec3 movement, float maxFallSpeed, float seconds);
    /// Displays `pose` without a transition.
    void Restart(const Pose& pose);

private:
    void BlendWith(const Pose& pose, float seconds);
    void DisplayLatePoses(float maxFallSpeed, float seconds);

    Pose displayedPose;
    std::vector<Pose> latePoses;  // later poses that aren't displayed yet, oldest first
    float blendProgress = 1;      // how far displayedPose has been blended with the next pose, 0 to 1
};

}  // namespace Corvane::Engine
