#pragma once

#include "engine/animation/Pose.h"
#include "engine/scene/Component.h"

namespace Corvane::Engine {

/// Keeps the feet of the body on its object where they stand while it turns or drifts over them. When it has left one
/// behind, that one takes a step. A body that is turned at once is seen to turn, one that runs a bend leans into it,
/// and two that would be in each other lean apart. Nothing that rules read changes.
class Foothold : public Component {
public:
    static void Describe(Type<Foothold>&) {}
    /// Changes this frame's pose to how the body is seen. False if that is the same. It may be asked several times a
    /// frame, and forgets what it knew if nobody does for a while.
    bool Hold(Pose& pose);

private:
    struct Foot {
        // As the pose had it in the last frame, in the world; degrees, and units a second.
        Vec3 posed{0}, posedPace{0};
        float posedTurn = 0;
        Vec3 pace{0};         // its last one that was no leap
        bool isCalm = false;  // it keeps still
        // The way from there to where it is seen.
        Vec3 rest{0};
        float restTurn = 0;
        float step = 1;     // the share of a step that is done; 1: it stands
        bool isUp = false;  // the pose has it in the air

        void Follow(const Foot& now, bool isFree, float seconds);
        bool IsLeftBehind() const;
        bool MayStep(const Foot& other) const;
        void GoOn(float share);
    };
    bool Lean(Pose& pose, float turned, float ahead, float seconds);
    Vec2 LeanFromOthers(const Pose& pose);
    bool Turn(Pose& pose, float turned);
    Foot Posed(const Pose::Limb& limb) const;
    void Step();
    bool Place(const Foot& foot, Pose::Limb& limb) const;

    Foot right, left;
    float heading = 0;   // at which the body is seen, in degrees
    float bend = 0;      // how far it leans to the right in a bend, in degrees
    Vec2 apart{0};       // how far it leans to the right and ahead, away from others
    Vec3 head{0};        // of its pose, as seen from the object
    Vec3 at{0};          // of the object, in the last frame
    double heldAt = -1;  // seconds
};

}  // namespace Corvane::Engine
