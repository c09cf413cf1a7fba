#pragma once

#include "engine/animation/Animator.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Reports what a footballer is currently doing, based on the state of his animator.
///
/// Functions whose name ends in "Full" also consider transitions. For example, IsSlideFull() is also true during the
/// transitions into and out of a slide, and IsStandingFull() is false during any transition.
class PlayerAnimationState {
public:
    void Update(const Animator& animator);

    AnimatorStateSnapshot currentState, nextState;
    AnimatorTransitionSnapshot transition;

    bool IsAnyTransition() const { return transition.name != 0; }
    bool IsInState(std::string_view stateName) const { return currentState.name == HashName(stateName); }
    bool IsEnteringState(std::string_view stateName) const { return nextState.name == HashName(stateName); }
    bool IsInTransition(std::string_view transitionName) const { return transition.name == HashName(transitionName); }

    bool IsInIdle() const { return HasAnyFlag(Standing) || !currentState.name; }
    bool IsIdleFull() const { return IsInIdle() && !IsAnyTransition(); }
    bool IsStanding() const { return HasAnyFlag(Standing); }
    bool IsStandingFull() const { return HasAnyFlag(Standing) && !IsAnyTransition(); }
    bool IsInLocomotion() const { return HasAnyFlag(Running); }
    bool IsInSteadyLocomotion() const { return HasAnyFlag(Running) && !IsAnyTransition(); }
    bool IsInDefending() const { return HasAnyFlag(Strafing); }
    bool IsInDefendingTransition() const { return HasAnyFlag(ToStrafing); }

    bool IsTackling() const { return HasAnyFlag(Tackling); }
    bool IsSlide() const { return HasAnyFlag(Sliding); }
    bool IsSlideNoBallTransitionOut() const { return HasAnyFlag(FromSlideWithoutBall); }
    bool IsSlideFull() const { return HasAnyFlag(Sliding | ToSlide | FromSlide | FromSlideWithoutBall); }
    bool IsStaggerFallFull() const { return HasAnyFlag(Falling | FallTransition); }

    bool IsInPivotJogging() const { return HasAnyFlag(JogPivot); }
    bool IsInPivotSprint() const { return HasAnyFlag(SprintPivot); }
    bool IsInPivotFull() const { return HasAnyFlag(JogPivot | SprintPivot | StartingRun | PivotTransition); }
    bool IsInPivotNoBallsFull() const { return HasAnyFlag(StartingRunWithoutBall | RunTransitionWithoutBall); }
    bool IsStartingRunWithoutBall() const { return HasAnyFlag(StartingRunWithoutBall); }
    bool IsStoppingFull() const { return HasAnyFlag(Stopping | StopTransition); }
    bool IsSprintTransition() const { return HasAnyFlag(FromSprint); }
    bool IsEnteringSprint() const { return HasAnyFlag(ToSprint); }
    bool IsShooting() const { return HasAnyFlag(Shooting); }

private:
    // The lower 16 bits are animator states, the upper 16 bits are transitions between them.
    enum Flag : uint32_t {
        Standing = 1 << 0,
        Running = 1 << 1,
        Strafing = 1 << 2,
        Sliding = 1 << 3,
        Tackling = 1 << 4,
        Falling = 1 << 5,
        JogPivot = 1 << 6,
        SprintPivot = 1 << 7,
        StartingRun = 1 << 8,
        StartingRunWithoutBall = 1 << 9,
        Stopping = 1 << 10,
        Shooting = 1 << 11,

        ToStrafing = 1 << 16,
        ToSlide = 1 << 17,
        FromSlide = 1 << 18,
        FromSlideWithoutBall = 1 << 19,
        FallTransition = 1 << 20,
        PivotTransition = 1 << 21,
        RunTransitionWithoutBall = 1 << 22,
        StopTransition = 1 << 23,
        FromSprint = 1 << 24,
        ToSprint = 1 << 25,
    };
    struct StateFlags;
    static uint32_t FlagsFor(NameHash name);
    bool HasAnyFlag(uint32_t mask) const { return flags & mask; }

    uint32_t flags = 0;
};

}  // namespace Corvane::KeldarFootball
