#pragma once

#include <span>

#include "engine/animation/StateTable.h"

namespace Corvane::Engine {

struct AnimatorStateSnapshot {
    NameHash name = 0;  ///< hash of the state's name; 0 if there is no state
    float time = 0;     ///< normalised; keeps increasing past 1
    float length = 0;   ///< in seconds at the current speed, or at speed 1 if the current speed is 0
    bool isLooping = false;
};

struct AnimatorTransitionSnapshot {
    NameHash name = 0;  ///< hash of "A -> B", or 0 if there is no transition
    float duration = 0;
    float time = 0;  ///< progress, 0 to 1
};

/// A state that is currently playing. During a transition, at least two states are active.
struct ActiveState {
    const StateTable::State* definition = nullptr;
    double time = 0;       ///< normalised; keeps increasing past 1
    float blendTime = 0;   ///< in seconds
    float weight = 1;      ///< blend weight relative to the previous states, 0 to 1
    float timeOffset = 0;  ///< the part of `time` that was added by the time offset parameter
    float poseValue = 0;   ///< smoothed value of the pose parameter
    std::array<float, StateTable::kMaxOverlaysPerState> overlayWeights{};  ///< smoothed values of their parameters
    std::array<float, StateTable::kMaxLatchedParametersPerState> latchedValues{};
    bool hasJustStarted = true;  ///< true until the first update
    bool hasCompleted = false;   ///< true once the state's "done" event has occurred or is no longer required

    /// The normalised time within the current loop, 0 to 1.
    float NormalizedClipTime() const;
};

/// Plays a StateTable. Computes root motion, poses, state changes and events from the parameters and the elapsed time.
/// Deterministic and independent of the scene.
class StateMachine {
public:
    explicit StateMachine(std::shared_ptr<const StateTable> stateTable = nullptr);

    // ---- Parameters (setters ignore unknown names, and getters return 0 for them) ----
    void SetParameter(NameHash parameter, float value);
    float GetParameter(NameHash parameter) const;

    // ---- Control ----
    /// Switches to a state without blending. `normalizedTime` is the normalised start time. Returns false if the state
    /// doesn't exist.
    bool Play(NameHash stateName, float normalizedTime = 0);
    /// Returns to the first state and resets all triggers. Listeners aren't notified that the previous state was left.
    void ReturnToInitialState();
    /// Returns to the first state and resets all parameters, including triggers.
    void Reset();

    /// Starts a transition if its conditions are met, and advances the active states by `seconds`, which may be 0.
    /// Returns the root motion.
    RootMotion Step(float seconds);

    // ---- Active states ----
    AnimatorStateSnapshot CurrentState() const;
    /// The state being blended in. Its name is 0 if no transition is running.
    AnimatorStateSnapshot NextState() const;
    AnimatorTransitionSnapshot CurrentTransition() const;
    /// The active states, oldest first. There are more than two if a transition was interrupted.
    std::span<const ActiveState> ActiveStates() const { return {activeStates.data(), size_t(activeStateCount)}; }
    Pose GetPose() const;
    const StateTable& GetStateTable() const { return *stateTable; }
    int StartedTransitionCount() const { return startedTransitionCount; }

    // ---- Results of the last steps (the owner must clear them) ----
    struct StateChange {
        const StateTable::State* state;
        bool wasEntered;    ///< true if the state was entered, false if it was left
        bool hasCompleted;  ///< for a state that was left: true if it has reached its "done" event, or has none
        AnimatorStateSnapshot snapshot;
    };
    std::vector<StateChange> stateChanges;
    std::vector<const StateTable::Event*> raisedEvents;

private:
    class LatchedParameters;
    class StateRootMotion;

    ActiveState& NewestState() { return activeStates[size_t(activeStateCount) - 1]; }
    const ActiveState& NewestState() const { return activeStates[size_t(activeStateCount) - 1]; }
    AnimatorStateSnapshot TakeSnapshot(const ActiveState& state) const;
    float ParameterValueOr(int parameterIndex, float fallback) const;
    float PlaybackSpeed(const ActiveState& state) const;
    float LoopDuration(const ActiveState& state) const;
    bool IsConditionMet(const StateTable::Condition& condition) const;

    /// The first transition whose conditions are met, or nullptr.
    const StateTable::Transition* FindTransition() const;
    void TryTransitions();
    void EnterState(int stateIndex, double time, float blendTime);
    void EndBlend();
    void ExitState(const ActiveState& state);

    RootMotion Advance(float seconds);
    RootMotion RootMotionOf(const ActiveState& state, double from, double to) const;
    Vec3 MotionAfterEnd(const ActiveState& state, double from) const;
    RootMotion MotionInLoop(const ActiveState& state, float from, float to) const;
    RootMotion ClipMotion(const ActiveState& state, float from, float to) const;
    Pose ComputePose(const ActiveState& state) const;
    Pose ComputePose(const ActiveState& state, const StateTable::BoundClip& boundClip) const;
    void SmoothParameters(ActiveState& state, float seconds) const;
    void CollectEvents(ActiveState& state, double from);

    static constexpr int kMaxActiveStates = 4;
    std::shared_ptr<const StateTable> stateTable;
    std::vector<float> parameterValues;
    std::array<ActiveState, kMaxActiveStates> activeStates;
    int activeStateCount = 0;
    int startedTransitionCount = 0;
};

}  // namespace Corvane::Engine
