#pragma once

#include "engine/animation/Pose.h"
#include "engine/scene/Component.h"

namespace Corvane::Engine {

/// Keeps the feet of the body on its object where they stand while it turns or drifts over them. When it has left one
/// behind, that one takes a step. It is reckoned when the body is drawn, and nothing that rules read changes.
class Foothold : public Component {
public:
    static void Describe(Type<Foothold>&) {}
    /// True if a foot is not where the pose had it.
    bool Hold(Pose& pose);

private:
    struct Foot {
        Vec3 posed{0};        // in the world, as the pose had it in the last picture
        float posedTurn = 0;  // degrees
        Vec3 rest{0};         // the way from there to where it is shown
        float restTurn = 0;
        float step = 1;  // the share of a step that is done; 1: it stands

        bool IsLeftBehind(bool isCalm) const;
        void GoOn(float share);
    };
    void Follow(Foot& foot, const Foot& other, const Pose::Limb& limb, float seconds);

    Foot right, left;
    double heldAt = -1;  // seconds
};

}  // namespace Corvane::Engine
