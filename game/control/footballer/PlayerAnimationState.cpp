#include "game/control/footballer/PlayerAnimationState.h"

namespace Corvane::KeldarFootball {

struct PlayerAnimationState::StateFlags {
    std::string_view name;
    uint32_t flags;

    static constexpr auto All() {
        return std::to_array<StateFlags>({
            {"Stand", Standing},
            {"jogging", Running},
            {"sprint", Running},
            {"strafing", Strafing},
            {"gkStrafe", Strafing},
            {"slide", Sliding},
            {"tackle", Tackling},
            {"slide_fall", Falling},
            {"staggerL", Falling},
            {"staggerR", Falling},
            {"pivoting L", JogPivot},
            {"pivoting R", JogPivot},
            {"sprint pivoting L", SprintPivot},
            {"sprint pivoting R", SprintPivot},
            {"jog start", StartingRun},
            {"jog start L", StartingRun},
            {"jog start R", StartingRun},
            {"jogging_start_noball_L", StartingRunWithoutBall},
            {"jogging_start_noball_R", StartingRunWithoutBall},
            {"jogging stop", Stopping},
            {"jogging_stop_noball", Stopping},
            {"Shoot_0_0", Shooting},
            {"Shoot_0_1", Shooting},
            {"Shoot_-90", Shooting},
            {"Shoot_90", Shooting},
            {"Shoot_180", Shooting},
            {"Shoot_-180", Shooting},
            {"Shoot_InPlace_0_R", Shooting},
            {"Shoot_InPlace_90", Shooting},
            {"Shoot_InPlace_-90", Shooting},

            {"Stand -> strafing", ToStrafing},
            {"jogging -> strafing", ToStrafing},
            {"jogging -> slide", ToSlide},
            {"Stand -> slide", ToSlide},
            {"sprint -> slide", ToSlide},
            {"slide -> jogging", FromSlide},
            {"slide -> Stand", FromSlide},
            {"slide -> jogging_start_noball_L", FromSlideWithoutBall},
            {"slide -> jogging_start_noball_R", FromSlideWithoutBall},
            {"slide_fall -> Stand", FallTransition},
            {"staggerL -> Stand", FallTransition},
            {"staggerR -> Stand", FallTransition},
            {"jogging -> slide_fall", FallTransition},
            {"sprint -> slide_fall", FallTransition},
            {"sprint -> jogging", FromSprint},
            {"jogging -> sprint", ToSprint},

            {"jogging -> pivoting L", PivotTransition},
            {"jogging -> pivoting R", PivotTransition},
            {"Stand -> jog start", PivotTransition},
            {"Stand -> jog start L", PivotTransition},
            {"Stand -> jog start R", PivotTransition},
            {"jogging stop -> jogging", PivotTransition},
            {"sprint stop -> jogging", PivotTransition},
            {"pivoting L -> jogging", PivotTransition},
            {"pivoting R -> jogging", PivotTransition},
            {"jog start -> jogging", PivotTransition},
            {"jog start L -> jogging", PivotTransition},
            {"jog start R -> jogging", PivotTransition},
            {"sprint -> sprint pivoting L", PivotTransition},
            {"sprint -> sprint pivoting R", PivotTransition},
            {"sprint pivoting L -> sprint", PivotTransition},
            {"sprint pivoting R -> sprint", PivotTransition},
            {"pivoting L -> jogging stop", PivotTransition | StopTransition},
            {"pivoting R -> jogging stop", PivotTransition | StopTransition},
            {"jog start -> jogging stop", PivotTransition | StopTransition},
            {"jog start L -> jogging stop", PivotTransition | StopTransition},
            {"jog start R -> jogging stop", PivotTransition | StopTransition},
            {"jogging -> jogging stop", StopTransition},
            {"jogging stop -> Stand", StopTransition},

            {"Stand -> jogging_start_noball_L", RunTransitionWithoutBall},
            {"Stand -> jogging_start_noball_R", RunTransitionWithoutBall},
            {"jogging_start_noball_L -> jogging", RunTransitionWithoutBall},
            {"jogging_start_noball_R -> jogging", RunTransitionWithoutBall},
            {"jogging_start_noball_L -> jogging_stop_noball", RunTransitionWithoutBall},
            {"jogging_start_noball_R -> jogging_stop_noball", RunTransitionWithoutBall},
            {"jogging_stop_noball -> jogging", RunTransitionWithoutBall},
            {"jogging_start_noball_L -> Stand", RunTransitionWithoutBall | StopTransition},
            {"jogging_start_noball_R -> Stand", RunTransitionWithoutBall | StopTransition},
            {"jogging -> jogging_stop_noball", RunTransitionWithoutBall | StopTransition},
            {"jogging_stop_noball -> Stand", RunTransitionWithoutBall | StopTransition},
        });
    }
};

uint32_t PlayerAnimationState::FlagsFor(NameHash name) {
    using Entry = std::pair<NameHash, uint32_t>;
    static const auto kSorted = [] {
        std::array<Entry, StateFlags::All().size()> sorted;
        std::ranges::transform(StateFlags::All(), sorted.begin(),
                               [](const StateFlags& state) { return Entry(HashName(state.name), state.flags); });
        std::ranges::sort(sorted);
        return sorted;
    }();
    const auto found = std::ranges::lower_bound(kSorted, name, {}, &Entry::first);
    return found != kSorted.end() && found->first == name ? found->second : 0;
}

void PlayerAnimationState::Update(const Animator& animator) {
    const NameHash previousState = currentState.name, previousTransition = transition.name;
    currentState = animator.CurrentState();
    nextState = animator.NextState();
    transition = animator.CurrentTransition();
    if (currentState.name != previousState || transition.name != previousTransition)
        flags = FlagsFor(currentState.name) | FlagsFor(transition.name);
}

}  // namespace Corvane::KeldarFootball
