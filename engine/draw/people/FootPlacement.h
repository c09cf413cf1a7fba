#pragma once

#include "engine/animation/Pose.h"
#include "engine/scene/Component.h"

namespace Corvane::Engine {

/// Keeps the feet of the body on its object in place while it turns or drifts over them. A foot that is left behind
/// takes a step. Sudden turns are smoothed, running bodies lean into bends, and overlapping ones lean apart. This is
/// only visual.
class FootPlacement : public Component {
public:
    static void Describe(Type<FootPlacement>&) {}
    /// Adjusts this frame's pose for display. Returns false if it stays the same. Can be called several times per
    /// frame, and starts from scratch after a pause.
    bool AdjustPose(Pose& pose);

private:
    struct Foot {
        // The foot in the last frame's pose, in world space, in degrees and units per second.
        Vec3 posedPosition{0}, posedVelocity{0};
        float posedTurn = 0;
        Vec3 velocity{0};     // last velocity that wasn't a jump
        bool isCalm = false;  // it isn't moving
        // The offset from the foot in the pose to the foot that is shown.
        Vec3 offset{0};
        float turnOffset = 0;
        float stepProgress = 1;  // progress of a step; 1: standing
        bool isInAir = false;    // in the air in the pose

        void Follow(const Foot& now, bool isFree, float seconds);
        bool IsLeftBehind() const;
        bool CanStep(const Foot& other) const;
        void ReduceOffset(float share);
    };
    bool Lean(Pose& pose, float turned, float ahead, float seconds);
    Vec2 LeanFromOthers(const Pose& pose);
    bool Turn(Pose& pose, float turned);
    Foot FootFromPose(const Pose::Limb& limb) const;
    void Step();
    bool MoveFoot(const Foot& foot, Pose::Limb& limb) const;

    Foot right, left;
    float shownHeading = 0;      // heading at which the body is shown, in degrees
    float turnLean = 0;          // how far it leans to the right in a bend, in degrees
    Vec2 separationLean{0};      // how far it leans to the right and ahead, away from others, in degrees
    Vec3 headPosition{0};        // position in the pose, in the object's local space
    Vec3 lastPosition{0};        // position of the object in the last frame
    double lastAdjustTime = -1;  // time of the last AdjustPose(), in seconds
};

}  // namespace Corvane::Engine
