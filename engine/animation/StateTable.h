#pragma once

#include <array>
#include <memory>

#include "engine/animation/NameIndexMap.h"
#include "engine/animation/StateMachineInfo.h"
#include "engine/scene/Call.h"

namespace Corvane::Engine {

/// A state machine compiled for playback, with names resolved to indices. Immutable, and shared by all animators that
/// use it.
class StateTable {
public:
    static constexpr int kInvalidIndex = -1;  ///< index of a missing state, parameter or action
    static constexpr int kMaxLatchedParametersPerState = 4, kMaxOverlaysPerState = 8;

    struct Condition {
        int parameterIndex = kInvalidIndex;  ///< index of the parameter; if kInvalidIndex, the condition is always true
        Comparison comparison = Comparison::Equal;
        float value = 0;
        bool operator==(const Condition&) const = default;
    };
    struct Transition {
        const TransitionInfo* info;
        int targetStateIndex;
        std::vector<Condition> conditions;
        std::vector<int> consumedTriggerIndices;  ///< triggers that the transition resets
    };
    struct OutgoingTransition {
        int transitionIndex;
        bool canInterruptBlend;
        float exitTime;
    };
    /// Consecutive transitions with the same first condition, which is only tested once for all of them. For example,
    /// all types of shots begin with the condition "shoot".
    struct TransitionGroup {
        Condition sharedCondition;
        std::vector<OutgoingTransition> transitions;
    };
    struct Event {
        double time;                            ///< normalised time within the loop
        int actionIndex;                        ///< index in ActionNames()
        std::shared_ptr<const Json> arguments;  ///< JSON array that contains the event's number
    };
    /// A clip and the indices of the parameters that control it.
    struct BoundClip {
        const Clip* clip;
        /// Parameters of the clip's stride.
        int strideSpeedParameterIndex, stridePhaseParameterIndex, strideRightParameterIndex,
            strideForwardParameterIndex;
        int rootForwardParameterIndex, rootTurnParameterIndex;  ///< parameters of the clip's root motion
        bool hasPlantedFeet;

        bool HasRootMotion() const;
        bool HasPoses() const;
    };
    struct Overlay {
        const OverlayInfo* info;
        BoundClip clip;
        int weightParameterIndex;
    };
    struct State {
        const StateInfo* info;
        NameHash name;
        BoundClip mainClip;  ///< defines duration, root motion and events
        /// The visible clips. If there are several, they are blended by the pose parameter.
        std::vector<BoundClip> poseClips;
        std::vector<Overlay> overlays;
        int speedParameterIndex, timeOffsetParameterIndex, poseParameterIndex;
        std::array<int, kMaxLatchedParametersPerState> latchedParameterIndices;
        std::vector<TransitionGroup> transitionGroups;  ///< in the order in which transitions are tried
        std::vector<Event> events;                      ///< sorted by time
        int doneActionIndex;                            ///< index of the "done" event in ActionNames()
        ActionCall onEnter, onExit;
        bool hasRootMotion;
    };

    /// Compiles a state machine. Invalid parts are reported to `context` and skipped.
    StateTable(StateMachineInfo machine, JsonReadContext& context);
    StateTable(const StateTable&) = delete;
    StateTable& operator=(const StateTable&) = delete;

    const StateMachineInfo& Info() const { return info; }
    const std::vector<State>& States() const { return states; }
    const std::vector<Transition>& Transitions() const { return transitions; }
    /// The action names of all events, without duplicates.
    const std::vector<std::string>& ActionNames() const { return actionNames; }
    const std::vector<float>& InitialParameterValues() const { return initialParameterValues; }
    ParameterKind ParameterKindOf(size_t parameterIndex) const { return parameterKinds[parameterIndex]; }
    int FindState(NameHash name) const { return stateIndices.Find(name); }
    int FindParameter(NameHash name) const { return parameterIndices.Find(name); }
    /// The name hash of a transition, i.e. of the text "A -> B" with the names of both states.
    NameHash TransitionName(int from, int to) const {
        return HashName(HashName(states[size_t(from)].name, " -> "), states[size_t(to)].info->name);
    }
    bool HasPoses() const { return hasPoses; }

    std::string address;

private:
    void CheckClips(JsonReadContext& context) const;
    void AddStates(JsonReadContext& context);
    void AddTransitions(JsonReadContext& context);
    State MakeState(const StateInfo& state, JsonReadContext& context);
    void AddEvents(State& state, JsonReadContext& context);
    BoundClip BindClip(const std::string& clip, JsonReadContext& context) const;
    Transition MakeTransition(const TransitionInfo& transition, JsonReadContext& context);
    std::vector<bool> FindSourceStates(const TransitionInfo& transition, int to, JsonReadContext& context) const;
    int FindOrAddAction(const std::string& name);
    int ResolveParameter(const std::string& name, JsonReadContext& context) const;
    int ResolveState(const std::string& name, JsonReadContext& context) const;

    StateMachineInfo info;
    std::vector<State> states;
    std::vector<Transition> transitions;
    std::vector<std::string> actionNames;
    std::vector<float> initialParameterValues;
    std::vector<ParameterKind> parameterKinds;
    NameIndexMap stateIndices, parameterIndices;
    bool hasPoses = false;
};

/// JSON format of a state machine reference: its content address, e.g. "machines/mannequin".
template <>
struct Codec<std::shared_ptr<const StateTable>> {
    static void Read(const Json& json, std::shared_ptr<const StateTable>& value, JsonReadContext& context);
    static void Write(const std::shared_ptr<const StateTable>& value, Json& json) {
        JsonAccess::Put(json, value ? value->address : "");
    }
};

/// Loads and caches state machines.
class StateTableCache {
public:
    explicit StateTableCache(World& world) : world(world) {}
    /// The state machine with this content address, or nullptr if there is none. Loads it on first use. Problems are
    /// only reported on the first load.
    std::shared_ptr<const StateTable> Find(const std::string& address, JsonReadContext& context);

private:
    World& world;
    std::map<std::string, std::shared_ptr<const StateTable>, std::less<>> tables;
};

}  // namespace Corvane::Engine
