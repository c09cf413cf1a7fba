#pragma once

#include "engine/animation/Animator.h"
#include "game/foundation/basics/GameTypes.h"
#include "game/match/crew/replay/FrameHistory.h"

namespace Corvane::KeldarFootball {

/// Records an object's position and pose every frame, so that a replay can show them again.
class ReplayObject : public Component {
public:
    static void Describe(Type<ReplayObject>&) {}

    virtual void RecordFrame();
    /// Saves the object's current state before a replay, so that RestoreState can restore it afterwards.
    virtual void SaveState();
    virtual void RestoreState();
    /// Shows a recorded frame, where 0 is the oldest. Fractional values interpolate between two frames. Does nothing if
    /// the frame wasn't recorded.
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
    void SetFootPlacementSuspended(bool isSuspended);

    FrameHistory<Frame> frames;
    FrameHistory<Pose> poses;  // one per entry in `frames`, or empty without an animator or a renderer
    Pose savedPose;            // the pose before the replay
    std::vector<SavedTransform> savedTransforms;
    Ref<Animator> animator;
};

}  // namespace Corvane::KeldarFootball
