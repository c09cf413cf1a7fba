#include "game/control/footballer/BodyState.h"

namespace Corvane::KeldarFootball {

struct BodyState::StateFlags {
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
            {"pivoting L", JoggingPivot},
            {"pivoting R", JoggingPivot},
            {"sprint pivoting L", SprintPivot},
            {"sprint pivoting R", SprintPivot},
            {"jog start", Starting},
            {"jog start L", Starting},
            {"jog start R", Starting},
            {"jogging_start_noball_L", StartingWithoutBall},
            {"jogging_start_noball_R", StartingWithoutBall},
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
            {"slide_fall -> Stand", FallChange},
            {"staggerL -> Stand", FallChange},
            {"staggerR -> Stand", FallChange},
            {"jogging -> slide_fall", FallChange},
            {"sprint -> slide_fall", FallChange},
            {"sprint -> jogging", FromSprint},
            {"jogging -> sprint", ToSprint},

            {"jogging -> pivoting L", PivotChange},
            {"jogging -> pivoting R", PivotChange},
            {"Stand -> jog start", PivotChange},
            {"Stand -> jog start L", PivotChange},
            {"Stand -> jog start R", PivotChange},
            {"jogging stop -> jogging", PivotChange},
            {"sprint stop -> jogging", PivotChange},
            {"pivoting L -> jogging", PivotChange},
            {"pivoting R -> jogging", PivotChange},
            {"jog start -> jogging", PivotChange},
            {"jog start L -> jogging", PivotChange},
            {"jog start R -> jogging", PivotChange},
            {"sprint -> sprint pivoting L", PivotChange},
            {"sprint -> sprint pivoting R", PivotChange},
            {"sprint pivoting L -> sprint", PivotChange},
            {"sprint pivoting R -> sprint", PivotChange},
            {"pivoting L -> jogging stop", PivotChange | StopChange},
            {"pivoting R -> jogging stop", PivotChange | StopChange},
            {"jog start -> jogging stop", PivotChange | StopChange},
            {"jog start L -> jogging stop", PivotChange | StopChange},
            {"jog start R -> jogging stop", PivotChange | StopChange},
            {"jogging -> jogging stop", StopChange},
            {"jogging stop -> Stand", StopChange},

            {"Stand -> jogging_start_noball_L", ChangeWithoutBall},
            {"Stand -> jogging_start_noball_R", ChangeWithoutBall},
            {"jogging_start_noball_L -> jogging", ChangeWithoutBall},
            {"jogging_start_noball_R -> jogging", ChangeWithoutBall},
            {"jogging_start_noball_L -> jogging_stop_noball", ChangeWithoutBall},
            {"jogging_start_noball_R -> jogging_stop_noball", ChangeWithoutBall},
            {"jogging_stop_noball -> jogging", ChangeWithoutBall},
            {"jogging_start_noball_L -> Stand", ChangeWithoutBall | StopChange},
            {"jogging_start_noball_R -> Stand", ChangeWithoutBall | StopChange},
            {"jogging -> jogging_stop_noball", ChangeWithoutBall | StopChange},
            {"jogging_stop_noball -> Stand", ChangeWithoutBall | StopChange},
        });
    }
};

uint32_t BodyState::MeaningOf(NameHash name) {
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

void BodyState::Read(const Animator& animator) {
    current = animator.Current();
    next = animator.Next();
    transition = animator.Transition();
    flags = MeaningOf(current.name) | MeaningOf(transition.name);
}

}  // namespace Corvane::KeldarFootball
