#pragma once

#include "engine/animation/Pose.h"
#include "engine/animation/Skeleton.h"
#include "engine/scene/Component.h"

namespace Corvane::Engine {

/// A post that displayed bodies step around, such as a goalpost.
class Post : public Component {
public:
    static void Describe(Type<Post>& type) { type.Fields<&Post::radius>(); }
    float radius = 0;
};

/// Keeps displayed bodies from overlapping: they lean apart, step aside and tilt their heads.
class BodySpacing : public Component {
public:
    static void Describe(Type<BodySpacing>&) {}
    /// Tilts the head so that it doesn't overlap other heads. `bones` are those of the displayed pose.
    void TiltHeadAwayFromOthers(BoneMatrices& bones);

    /// Whether the displayed body makes way for bodies and posts that it would overlap. Otherwise, it only leans away
    /// from other bodies.
    bool canSidestep = false;

protected:
    /// How far the body leans to the right (x) and forward (y) to stay away from others, in degrees.
    Vec2 UpdateLeanAwayFromOthers(const Pose& pose, float seconds);
    /// Moves the displayed body aside, so that bodies touch instead of overlapping. Returns false if the body isn't
    /// moved. `movement` is how far the object has moved since the last frame, in world space.
    bool ApplySidestep(Pose& pose, Vec3 movement, float seconds);
    void ResetSidestep() { sidestep = kZero; }

private:
    Vec2 ComputeLeanAwayFromOthers(const Pose& pose);
    Vec3 ComputeSidestep() const;

    Vec2 leanAwayFromOthers{0};  // smoothed
    // Positions in the object's local space, because the object may move on without being displayed:
    Vec3 headPosition{0};    // of the head in the pose
    Vec3 displayedHead{0};   // of the displayed head before it is tilted
    Vec3 chestPosition{0};   // of the chest, without the sidestep
    bool isUpright = false;  // whether other bodies make way for this one
    Vec3 velocity{0};        // of the object, in units per second
    Vec3 sidestep{0};        // how far the displayed body has made way for others, in world space
};

}  // namespace Corvane::Engine
