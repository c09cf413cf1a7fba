#pragma once

#include "engine/animation/Animator.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Classifies the animator state and transition of a v3 footballer in this frame.
///
/// In the names of actions (slide, fall, pivot, stop), "Full" includes the transitions into and out of the state. In
/// those of standing, idling and running, "Full" excludes transitions.
class BodyState {
public:
    void Read(const Animator& animator);

    AnimatorState current, next;
    AnimatorTransition transition;

    bool IsAnyTransition() const { return transition.name != 0; }
    bool IsIn(std::string_view state) const { return current.name == HashName(state); }
    bool IsLeadingTo(std::string_view state) const { return next.name == HashName(state); }
    bool IsChanging(std::string_view between) const { return transition.name == HashName(between); }

    bool IsInIdle() const { return Is(Standing) || !current.name; }
    bool IsIdleFull() const { return IsInIdle() && !IsAnyTransition(); }
    bool IsStanding() const { return Is(Standing); }
    bool IsStandingFull() const { return Is(Standing) && !IsAnyTransition(); }
    bool IsInLocomotion() const { return Is(Running); }
    bool IsInLocomotionFull() const { return Is(Running) && !IsAnyTransition(); }
    bool IsInDefending() const { return Is(Strafing); }
    bool IsInDefendingTransition() const { return Is(ToStrafing); }

    bool IsTackle() const { return Is(Tackling); }
    bool IsSlide() const { return Is(Sliding); }
    bool IsSlideNoBallTransitionOut() const { return Is(FromSlideWithoutBall); }
    bool IsSlideFull() const { return Is(Sliding | ToSlide | FromSlide | FromSlideWithoutBall); }
    bool IsStaggerFallFull() const { return Is(Falling | FallChange); }

    bool IsInPivotJogging() const { return Is(JoggingPivot); }
    bool IsInPivotSprint() const { return Is(SprintPivot); }
    bool IsInPivotFull() const { return Is(JoggingPivot | SprintPivot | Starting | PivotChange); }
    bool IsInPivotNoBallsFull() const { return Is(StartingWithoutBall | ChangeWithoutBall); }
    bool IsStartingWithoutBall() const { return Is(StartingWithoutBall); }
    bool IsStoppingFull() const { return Is(Stopping | StopChange); }
    bool IsSprintTransition() const { return Is(FromSprint); }
    bool IsBeginningToSprint() const { return Is(ToSprint); }
    bool IsShooting() const { return Is(Shooting); }

private:
    // States use the lower 16 bits, transitions the upper ones.
    enum Flag : uint32_t {
        Standing = 1 << 0,
        Running = 1 << 1,
        Strafing = 1 << 2,
        Sliding = 1 << 3,
        Tackling = 1 << 4,
        Falling = 1 << 5,
        JoggingPivot = 1 << 6,
        SprintPivot = 1 << 7,
        Starting = 1 << 8,
        StartingWithoutBall = 1 << 9,
        Stopping = 1 << 10,
        Shooting = 1 << 11,

        ToStrafing = 1 << 16,
        ToSlide = 1 << 17,
        FromSlide = 1 << 18,
        FromSlideWithoutBall = 1 << 19,
        FallChange = 1 << 20,
        PivotChange = 1 << 21,
        ChangeWithoutBall = 1 << 22,
        StopChange = 1 << 23,
        FromSprint = 1 << 24,
        ToSprint = 1 << 25,
    };
    struct StateFlags;
    static uint32_t MeaningOf(NameHash name);
    bool Is(uint32_t any) const { return flags & any; }

    uint32_t flags = 0;
};

}  // namespace Corvane::KeldarFootball
