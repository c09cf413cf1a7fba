#pragma once

#include "engine/animation/Animator.h"
#include "game/foundation/basics/GameTypes.h"
#include "game/match/crew/replay/LastFrames.h"

namespace Corvane::KeldarFootball {

/// Remembers where something was in the last frames and how its body stood, and shows any of them again.
class ReplayObject : public Component {
public:
    static void Describe(Type<ReplayObject>&) {}

    virtual void Record();
    /// Keeps all that SetFrame changes, until it is given back to the last bit.
    virtual void Remember();
    virtual void GiveBack();
    /// 0 is the oldest one; between two it moves from one to the other. Those that were not recorded are ignored.
    virtual void SetFrame(float frame);

    void OnCreate() override;

private:
    struct Frame {
        Vec3 position{0};
        Quat rotation{1, 0, 0, 0};
    };
    /// A part of the body, as it lies in its parent.
    struct Place {
        Ref<Object> object;
        Vec3 position;
        Quat rotation;
    };
    void RememberPlaces(Object& object);

    LastFrames<Frame> frames;
    LastFrames<Pose> poses;  // as many, or none where nobody could see them
    Pose before;             // the replay
    std::vector<Place> places;
    Ref<Animator> animator;
};

}  // namespace Corvane::KeldarFootball
