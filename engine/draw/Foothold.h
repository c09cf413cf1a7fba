#pragma once

#include "engine/animation/Pose.h"
#include "engine/scene/Component.h"

namespace Corvane::Engine {

/// Keeps the feet of the body on its object where they stand while it turns or drifts over them. When it has left one
/// behind, that one takes a step. Nothing that rules read changes.
class Foothold : public Component {
public:
    static void Describe(Type<Foothold>&) {}
    /// Puts the feet of this frame's pose where they are seen. False if they are there already. It may be asked several
    /// times a frame, and forgets what it knew if nobody does for a while.
    bool Hold(Pose& pose);

private:
    struct Foot {
        Vec3 posed{0};        // in the world, as the pose had it in the last frame
        float posedTurn = 0;  // degrees
        Vec3 rest{0};         // the way from there to where it is seen
        float restTurn = 0;
        float step = 1;       // the share of a step that is done; 1: it stands
        bool isCalm = false;  // the pose keeps it still

        bool IsLeftBehind() const;
        void GoOn(float share);
    };
    void Follow(Foot& foot, const Pose::Limb& limb, float seconds);
    void Step();

    Foot right, left;
    double heldAt = -1;  // seconds
};

}  // namespace Corvane::Engine
