#pragma once

#include "engine/animation/Pose.h"
#include "engine/animation/Skeleton.h"
#include "engine/scene/Component.h"

namespace Corvane::Engine {

/// Prevents foot sliding: while a body turns or drifts, its feet stay planted until they take a step. Also smooths
/// sudden turns, falls and changes of the pose, makes running bodies lean into curves, and keeps bodies from
/// overlapping. Only changes how the body is displayed, not the gameplay.
class FootPlacement : public Component {
public:
    static void Describe(Type<FootPlacement>&) {}
    /// Adjusts the pose of the current frame for display. Returns false if the pose is unchanged. Can be called several
    /// times per frame.
    bool AdjustPose(Pose& pose);
    /// Tilts the head so that it doesn't overlap other heads. `bones` are those of the adjusted pose.
    void TiltHeadAwayFromOthers(BoneMatrices& bones);

    /// The speed limit for the display of falls to the side, in degrees per second. 0: no limit. Also applies to
    /// getting up, which is slower.
    float maxFallSpeed = 0;
    /// Whether the displayed body makes way for bodies that it would overlap, instead of only leaning away from them.
    bool canSidestep = false;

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
    bool SmoothPose(Pose& pose, Vec3 bodyMovement, float seconds);
    void BlendWith(const Pose& pose, float seconds);
    void DisplayLatePoses(float seconds);
    bool ApplyLean(Pose& pose, float turnAngle, float forwardMovement, float seconds);
    Vec2 ComputeLeanAwayFromOthers(const Pose& pose);
    Vec3 ComputeSidestep() const;
    bool ApplySidestep(Pose& pose, Vec3 bodyMovement, float seconds);
    bool SmoothTurn(Pose& pose, float turnAngle);
    Foot FootFromPose(const Pose::Limb& limb) const;
    void StartSteps();
    bool ApplyFootOffset(const Foot& foot, Pose::Limb& limb) const;

    Foot rightFoot, leftFoot;
    Pose displayedPose;           // the pose after SmoothPose()
    std::vector<Pose> latePoses;  // later poses that aren't displayed yet, oldest first
    float blendProgress = 1;      // how far displayedPose has been blended with the next pose, 0 to 1
    float smoothedHeading = 0;    // heading at which the body is shown, in degrees
    float turnLean = 0;           // how far the body leans to the right in a bend, in degrees
    Vec2 leanAwayFromOthers{0};   // how far the body leans to the right and ahead, away from others, in degrees
    Vec3 headPosition{0};         // position of the head in the pose, in the object's local space
    Vec3 displayedHead{0};        // position of the displayed head before it is tilted, in the object's local space
    bool isUpright = false;       // whether other bodies make way for this one
    Vec3 chestPosition{0};        // position of the chest in world space, without the sidestep
    Vec3 velocity{0};             // of the object, in units per second
    Vec3 sidestep{0};             // how far the displayed body has made way for others, in world space
    Vec3 lastBodyPosition{0};     // position of the object in the last frame
    double lastAdjustTime = -1;   // time of the last AdjustPose(), in seconds
};

}  // namespace Corvane::Engine
