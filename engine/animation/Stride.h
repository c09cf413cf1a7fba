#pragma once

#include <string>

#include "engine/animation/Curve.h"

namespace Corvane::Engine {

struct Pose;

/// Generates a walk or run cycle for any speed without foot sliding: during the stance phase, a foot moves back exactly
/// as fast as the body moves forward. A loop consists of two steps, and begins when the right foot touches down.
struct Stride {
    Curve speed{{{0, 9.2f, 0, 0}}};  ///< units per second at playback speed 1, as a function of `speedParameter`
    std::string speedParameter;  ///< parameter for `speed` and `durationScale`; if empty, their values at 0 are used
    /// The duration of a loop as a multiple of the clip's length. Depends on the parameter `speedParameter`.
    Curve durationScale{{{0, 1, 0, 0}}};

    /// Parameter that is added to the phase of the displayed pose, so that people don't run in step. Doesn't affect
    /// events. Change it slowly, because the feet slide meanwhile.
    std::string phaseParameter;

    /// Parameters for the direction of movement, -1 to 1. If empty, straight ahead.
    std::string rightParameter, forwardParameter;
    bool isInPlace = false;  ///< no root motion, because other code moves the body

    float stanceLength = 2;  ///< distance that a foot moves back in its stance phase
    /// Maximum fraction of a loop that each foot spends on the ground. Only matters for short steps.
    float maxStanceFraction = 0.62f;
    /// Distance per loop at which `footLift`, `crouch`, `lean` etc. take full effect.
    float strideLengthAtFullIntensity = 9;
    float stepWidth = 0.17f;        ///< distance of each foot from the centre line
    float sideStepWidth = 0.55f;    ///< `stepWidth` when moving sideways, so that the legs don't cross
    float sideStanceLength = 0.9f;  ///< `stanceLength` when moving sideways
    float footLift = 0.42f;         ///< height of the ankle's arc in the swing phase
    float crouch = 0.17f;           ///< how far the pelvis is lowered
    float bounce = 0.07f;
    float lean = 14;         ///< forward, in degrees
    float twist = 13;        ///< how far the shoulders turn to each side, in degrees; the hips turn the other way
    float armSwing = 0.5f;   ///< how far the hands swing forward
    float armBackswing = 1;  ///< how far the hands swing back, as a fraction of `armSwing`
    float armBend = 0.46f;   ///< how far the hands are raised, compared to hanging arms
    float armReach = 0.35f;  ///< how far the hands are ahead, compared to hanging arms
    float armWidth = 0.62f;
    float minPostureIntensity = 0;  ///< minimum fraction of `crouch`, `lean`, `armBend` etc. for slow steps
    bool isHoldingBall = false;     ///< holds a ball in front of the chest with both hands

    static void Describe(Type<Stride>& type);
    /// The pose at `phase`, the normalised time within the loop. `displacementPerLoop` is how far the body moves: to
    /// the right (x) and forward (y).
    Pose PoseAt(float phase, Vec2 displacementPerLoop) const;
};

}  // namespace Corvane::Engine
