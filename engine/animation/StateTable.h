#pragma once

#include <array>
#include <memory>

#include "engine/animation/NameIndex.h"
#include "engine/animation/StateMachineInfo.h"
#include "engine/scene/Call.h"

namespace Corvane::Engine {

/// A state machine prepared for playback: names are resolved to indices. Immutable, and shared by all animators that
/// use it.
class StateTable {
public:
    static constexpr int kNone = -1;  ///< index of something that doesn't exist
    static constexpr int kMostLatched = 4;

    struct Condition {
        int parameter = kNone;  ///< kNone: always true
        Compare compare = Compare::Is;
        float value = 0;
        bool operator==(const Condition&) const = default;
    };
    struct Transition {
        const TransitionInfo* info;
        int to;
        std::vector<Condition> conditions;
        std::vector<int> uses;  ///< triggers that this transition resets
    };
    /// A transition from the viewpoint of its source state.
    struct Exit {
        int transition;
        bool interrupts;
        float exitTime;
    };
    /// Consecutive transitions with the same first condition. Usually that is false and rules out the whole group. For
    /// example, "shoot" is tested once, not for each kind of shot.
    struct Exits {
        Condition first;
        std::vector<Exit> list;
    };
    struct Event {
        double share;                           ///< normalised time within the loop
        int action;                             ///< index in Actions()
        std::shared_ptr<const Json> arguments;  ///< JSON array that contains the event's number
    };
    /// A clip and the indices of its parameters.
    struct Part {
        const Clip* clip;
        int strideBy, rightBy, aheadBy;  ///< parameters of its stride
        int forwardBy, turnBy;           ///< parameters of its root motion
        bool plantsFeet;

        bool HasWay() const;
        bool HasPoses() const;
    };
    struct State {
        const StateInfo* info;
        NameHash name;
        Part own;                 ///< defines duration, root motion and events
        std::vector<Part> poses;  ///< the visible clips; several are blended by `poseBy`
        std::optional<Part> over;
        int speedBy, offsetBy, poseBy, overBy;
        std::array<int, kMostLatched> latched;
        std::vector<Exits> exits;   ///< in the order in which transitions are tried
        std::vector<Event> events;  ///< sorted by time
        int done;                   ///< index in Actions()
        Call enter, exit;
        bool moves;
    };

    /// Reports problems to the reader. The valid parts still work.
    StateTable(StateMachineInfo info, Reader& reader);
    StateTable(const StateTable&) = delete;
    StateTable& operator=(const StateTable&) = delete;

    const StateMachineInfo& Info() const { return info; }
    const std::vector<State>& States() const { return states; }
    const std::vector<Transition>& Transitions() const { return transitions; }
    /// The names of all events, without duplicates.
    const std::vector<std::string>& Actions() const { return actions; }
    const std::vector<float>& InitialValues() const { return initialValues; }
    ParameterKind KindOf(size_t parameter) const { return parameterKinds[parameter]; }
    int FindState(NameHash name) const { return stateIndex.Find(name); }
    int FindParameter(NameHash name) const { return parameterIndex.Find(name); }
    /// Hash of "A -> B".
    NameHash TransitionName(int from, int to) const {
        return HashName(HashName(states[size_t(from)].name, " -> "), states[size_t(to)].info->name);
    }
    bool HasPoses() const { return hasPoses; }

    std::string address;

private:
    void CheckClips(Reader& reader) const;
    void AddStates(Reader& reader);
    void AddTransitions(Reader& reader);
    State MakeState(const StateInfo& state, Reader& reader);
    void AddEvents(State& state, Reader& reader);
    Part MakePart(const std::string& clip, Reader& reader) const;
    Transition MakeTransition(const TransitionInfo& transition, Reader& reader);
    std::vector<bool> SourcesOf(const TransitionInfo& transition, int to, Reader& reader) const;
    int PlaceOfAction(const std::string& name);
    int PlaceOfParameter(const std::string& name, Reader& reader) const;
    int PlaceOfState(const std::string& name, Reader& reader) const;

    StateMachineInfo info;
    std::vector<State> states;
    std::vector<Transition> transitions;
    std::vector<std::string> actions;
    std::vector<float> initialValues;
    std::vector<ParameterKind> parameterKinds;
    NameIndex stateIndex, parameterIndex;
    bool hasPoses = false;
};

/// Content format: its address, e.g. "machines/mannequin".
template <>
struct Codec<std::shared_ptr<const StateTable>> {
    static void Read(const Json& json, std::shared_ptr<const StateTable>& value, Reader& reader);
    static void Write(const std::shared_ptr<const StateTable>& value, Json& json) {
        Parts::Put(json, value ? value->address : "");
    }
};

/// Loads state machines and caches them.
class StateTables {
public:
    explicit StateTables(World& world) : world(world) {}
    /// Returns nullptr if there is no such address. Only the first load reports problems.
    std::shared_ptr<const StateTable> Find(const std::string& address, Reader& reader);

private:
    World& world;
    std::map<std::string, std::shared_ptr<const StateTable>, std::less<>> tables;
};

}  // namespace Corvane::Engine
