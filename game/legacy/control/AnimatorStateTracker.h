#pragma once

#include "engine/animation/Animator.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball::Player::v2 {

/// Tracks what kind of animation a legacy footballer (version 2) is playing, such as a kick or a tackle. During a
/// transition, IsInAny() only checks the current animator state, and IsInOrEnteringAny() also the next one.
class AnimatorStateTracker {
public:
    enum StateKind : uint16_t {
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
    /// The kind of an animator state, or 0 if the state has none, such as a pose.
    static uint16_t KindOf(NameHash stateHash);

    void Update(const Animator& animator);
    bool IsInAny(int flags) const { return currentKind & flags; }
    bool IsInOrEnteringAny(int flags) const { return (currentKind | nextKind) & flags; }
    bool IsFullyIdle() const { return IsInAny(Idle) && !isInTransition; }
    /// Whether the footballer is performing an action that prevents other actions from starting.
    bool IsPerformingAction() const { return IsInOrEnteringAny(SetPiece | Kick | Trick | Tackle | Slide | Fall); }

private:
    uint16_t currentKind = Idle, nextKind = 0;
    bool isInTransition = false;
};

}  // namespace Corvane::KeldarFootball::Player::v2
