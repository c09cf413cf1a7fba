#pragma once

#include "engine/animation/Animator.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball::Player::v2 {

/// Tracks what kind of animation a legacy footballer (version 2) is playing, such as a kick or a tackle. During a
/// transition, IsInAnyOf() only checks the current animator state, and IsInOrEnteringAnyOf() also the next one.
class AnimatorStateTracker {
public:
    enum Flag : uint16_t {
        Idle = 1 << 0,
        Locomotion = 1 << 1,
        Pivot = 1 << 2,
        Stopping = 1 << 3,
        Defending = 1 << 4,
        SetPiece = 1 << 5,
        Kick = 1 << 6,
        Trick = 1 << 7,
        Tackle = 1 << 8,
        Slide = 1 << 9,
        Fall = 1 << 10,
    };
    /// The flag for an animator state, or 0 if the state has none, such as a pose.
    static uint16_t FlagsFor(NameHash stateHash);

    void Update(const Animator& animator);
    bool IsInAnyOf(int flags) const { return currentFlags & flags; }
    bool IsInOrEnteringAnyOf(int flags) const { return (currentFlags | nextFlags) & flags; }
    bool IsFullyIdle() const { return IsInAnyOf(Idle) && !isInTransition; }
    /// Whether the footballer is performing an action that prevents other actions from starting.
    bool IsPerformingAction() const { return IsInOrEnteringAnyOf(SetPiece | Kick | Trick | Tackle | Slide | Fall); }

private:
    uint16_t currentFlags = Idle, nextFlags = 0;
    bool isInTransition = false;
};

}  // namespace Corvane::KeldarFootball::Player::v2
