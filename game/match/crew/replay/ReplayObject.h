#pragma once

#include "engine/animation/Animator.h"
#include "game/foundation/basics/GameTypes.h"
#include "game/match/crew/replay/FrameHistory.h"

namespace Corvane::KeldarFootball {

/// Records an object's position and pose in the last frames, and can show any of them again.
class ReplayObject : public Component {
public:
    static void Describe(Type<ReplayObject>&) {}

    virtual void Record();
    /// Called before a replay. Saves everything that SetFrame changes, so that RestoreState can restore it.
    virtual void SaveState();
    virtual void RestoreState();
    /// Shows a frame. 0 is the oldest, and 1.5 is half-way between two. Ignores frames that weren't recorded.
    virtual void SetFrame(float frame);

    void OnCreate() override;

private:
    struct Frame {
        Vec3 position{0};
        Quat rotation{1, 0, 0, 0};
    };
    /// The local transform of one object in the hierarchy.
    struct SavedTransform {
        Ref<Object> object;
        Vec3 position;
        Quat rotation;
    };
    void SaveTransforms(Object& object);
    void SuspendFootPlacement(bool on);

    FrameHistory<Frame> frames;
    FrameHistory<Pose> poses;  // as many as `frames`, or empty without a renderer
    Pose savedPose;            // from before the replay
    std::vector<SavedTransform> savedTransforms;
    Ref<Animator> animator;
};

}  // namespace Corvane::KeldarFootball
