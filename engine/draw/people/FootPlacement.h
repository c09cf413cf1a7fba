#pragma once

#include "engine/draw/people/BodySpacing.h"
#include "engine/draw/people/PoseSmoother.h"

namespace Corvane::Engine {

/// Adjusts the pose in which a body is displayed. It doesn't affect the gameplay.
///
/// Prevents foot sliding: while a body turns, drifts or steps aside, its feet stay planted until they take a step. Also
/// smooths sudden turns, and makes running bodies lean into curves.
class FootPlacement : public BodySpacing {
public:
    static void Describe(Type<FootPlacement>& type) { type.Base<BodySpacing>(); }
    /// Adjusts the pose of the current frame for display. Returns false if the pose is unchanged. Can be called several
    /// times per frame.
    bool AdjustPose(Pose& pose);

    /// The speed limit for the display of falls to the side, in degrees per second. 0: no limit. Also applies to
    /// getting up, which is slower.
    float maxFallSpeed = 0;

    /// Displays a body ahead of its animation.
    struct EarlyPose {
        Pose pose = {};
        float weight = 0;  ///< how far `pose` replaces the animator's pose, 0 to 1
        Vec3 offset{0};    ///< from the object to the displayed body, in world space
    };
    EarlyPose earlyPose;

private:
    struct Foot {
        // Position, velocity and heading of the foot in the last frame's pose, in world space (units, units per second
        // and degrees).
        Vec3 animatedPosition{0}, animatedVelocity{0};
        float animatedHeading = 0;
        Vec3 velocityBeforeJump{0};  // last velocity that wasn't a jump
        bool isAtRest = false;       // whether the foot in the pose is at rest
        // Offset of the displayed foot from its position in the pose.
        Vec3 positionOffset{0};
        float headingOffset = 0;
        float stepProgress = 1;  // progress of a step; 1: standing
        bool isInAir = false;    // whether the pose has the foot in the air

        void UpdateFromPose(const Foot& posedFoot, bool isSoleRaised, float seconds);
        bool NeedsStep() const;
        bool CanStep(const Foot& other) const;
        void ReduceOffset(float fraction);
    };
    bool ApplyLean(Pose& pose, float turnAngle, float forwardMovement, float seconds);
    bool SmoothTurn(Pose& pose, float turnAngle);
    Foot FootFromPose(const Pose::Limb& limb) const;
    void StartSteps();
    bool ApplyFootOffset(const Foot& foot, Pose::Limb& limb) const;

    Foot rightFoot, leftFoot;
    PoseSmoother poseSmoother;
    float smoothedHeading = 0;   // heading at which the body is shown, in degrees
    float turnLean = 0;          // how far the body leans to the right in a bend, in degrees
    Vec3 lastBodyPosition{0};    // position of the object in the last frame
    double lastAdjustTime = -1;  // time of the last AdjustPose(), in seconds
};

}  // namespace Corvane::Engine
