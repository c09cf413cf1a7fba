#pragma once

#include <span>

#include "engine/animation/StateTable.h"

namespace Corvane::Engine {

struct AnimatorState {
    NameHash name = 0;  ///< 0: no state
    float time = 0;     ///< share that has run; goes on past 1
    float length = 0;   ///< seconds at its present speed; of a state that stands still, at speed 1
    bool loops = false;
};

struct AnimatorTransition {
    NameHash name = 0;  ///< hash of "A -> B"; 0: none
    float duration = 0;
    float time = 0;  ///< 0 to 1
};

/// A state that runs, or fades under the next one.
struct PlayingState {
    const StateTable::State* state = nullptr;
    double time = 0;   ///< share that has run
    float blend = 0;   ///< seconds that it blends in
    float weight = 1;  ///< over the states before it, 0 to 1
    float offset = 0;  ///< by which `time` is ahead
    float pose = 0;    ///< which of its poses it shows
    float over = 0;    ///< how much of the clip over them
    std::array<float, StateTable::kMostLatched> latched{};
    bool isFresh = true;  ///< no time has passed yet
    bool isDone = false;  ///< its "done" event has come

    /// Where it stands in its clip, 0 to 1.
    float ClipShare() const;
};

/// Runs a table of states: parameters and time go in; the way of the body, a pose, changes of state and events come
/// out. It knows no scene, and the same input gives the same result.
class StateMachine {
public:
    explicit StateMachine(std::shared_ptr<const StateTable> table = nullptr);

    // ---- Parameters: unknown ones are ignored on write and read as 0 ----
    void Set(NameHash parameter, float value);
    float Get(NameHash parameter) const;

    // ---- Orders: a state that is not there is ignored, and the answer false ----
    /// Leaves everything for a state, at a share of its time.
    bool Play(NameHash state, float time = 0);
    /// Back to the first state, triggers off. Nobody is told that a state was left.
    void Restart();
    /// The same, with all parameters as at the start.
    void Reset();

    /// Enters at most one transition, even in no time, then runs. Gives the way of the body.
    RootMotion Step(float seconds);

    // ---- What runs ----
    AnimatorState Current() const;
    AnimatorState Next() const;  ///< no name outside transitions
    AnimatorTransition Transition() const;
    /// From the oldest to the newest; more than two after an interrupted blend.
    std::span<const PlayingState> Playing() const { return {playing.data(), size_t(count)}; }
    Pose GetPose() const;
    const StateTable& Table() const { return *table; }
    /// Grows with each transition.
    int CountTransitions() const { return transitionCount; }

    // ---- What happened, until its owner clears it ----
    struct Change {
        const StateTable::State* state;
        bool isEntered;  ///< else left
        bool isDone;     ///< false: left while somebody still waits for its "done" event
        AnimatorState at;
    };
    std::vector<Change> changes;
    std::vector<const StateTable::Event*> events;

private:
    class Latched;
    class OwnWay;

    PlayingState& Top() { return playing[size_t(count) - 1]; }
    const PlayingState& Top() const { return playing[size_t(count) - 1]; }
    AnimatorState Describe(const PlayingState& state) const;
    float Value(int parameter, float otherwise) const;
    float SpeedOf(const PlayingState& state) const;
    float LengthOf(const PlayingState& state) const;
    bool Holds(const StateTable::Condition& condition) const;

    /// The first one that may begin now; none if there is none.
    const StateTable::Transition* FindTransition() const;
    void TryTransitions();
    void Begin(int state, double time, float blend);
    void EndBlend();
    void Leave(const PlayingState& state);

    RootMotion Run(float seconds);
    RootMotion WayOf(const PlayingState& state, double from, double to) const;
    Vec3 WayBeyond(const PlayingState& state, double from) const;
    RootMotion WayInRound(const PlayingState& state, float from, float to) const;
    RootMotion WayOfClip(const PlayingState& state, float from, float to) const;
    Pose PoseOf(const PlayingState& state) const;
    Pose PoseOf(const PlayingState& state, const StateTable::Part& part) const;
    void FollowParameters(PlayingState& state, float seconds) const;
    void GatherEvents(PlayingState& state, double from);

    static constexpr int kMostPlaying = 4;
    std::shared_ptr<const StateTable> table;
    std::vector<float> values;
    std::array<PlayingState, kMostPlaying> playing;
    int count = 0;
    int transitionCount = 0;
};

}  // namespace Corvane::Engine
