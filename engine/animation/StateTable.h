#pragma once

#include <array>
#include <memory>

#include "engine/animation/NameIndex.h"
#include "engine/animation/StateMachineInfo.h"
#include "engine/scene/Call.h"

namespace Corvane::Engine {

/// A state machine made ready to run: names have become hashes and places in lists. It never changes, and all figures
/// that run it share it.
class StateTable {
public:
    static constexpr int kNone = -1;  ///< place of what is not there
    static constexpr int kMostLatched = 4;

    struct Condition {
        int parameter = kNone;  ///< none: it always holds
        Compare compare = Compare::Is;
        float value = 0;
        bool operator==(const Condition&) const = default;
    };
    struct Transition {
        const TransitionInfo* info;
        int to;
        std::vector<Condition> conditions;
        std::vector<int> uses;  ///< triggers that it resets
    };
    /// A transition as the state sees it that it may leave.
    struct Exit {
        int transition;
        bool interrupts;
        float exitTime;
    };
    /// Neighbours that have the same first condition. Most are refused by that, and so together: "shoot" is asked once,
    /// not for each kind of shot.
    struct Exits {
        Condition first;
        std::vector<Exit> list;
    };
    struct Event {
        double share;                           ///< of the round, as the state runs
        int action;                             ///< its name in Actions()
        std::shared_ptr<const Json> arguments;  ///< a list: its number
    };
    /// A clip with what it needs to play.
    struct Part {
        const Clip* clip;
        int strideBy, rightBy, aheadBy;  ///< parameters of its stride
        int forwardBy, turnBy;           ///< parameters of its way
        bool plantsFeet;

        bool HasWay() const;
        bool HasPoses() const;
    };
    struct State {
        const StateInfo* info;
        NameHash name;
        Part own;                 ///< gives length, way and events
        std::vector<Part> poses;  ///< what it shows: mixed by `poseBy` if there are several
        std::optional<Part> over;
        int speedBy, offsetBy, poseBy, overBy;
        std::array<int, kMostLatched> latched;
        std::vector<Exits> exits;   ///< in the order of the transitions
        std::vector<Event> events;  ///< in the order of their shares
        int done;                   ///< its name in Actions()
        Call enter, exit;
        bool moves;  ///< whether it has a way
    };

    /// Everything that is wrong with the content goes to the reader; what is left of it runs.
    StateTable(StateMachineInfo info, Reader& reader);
    StateTable(const StateTable&) = delete;
    StateTable& operator=(const StateTable&) = delete;

    const StateMachineInfo& Info() const { return info; }
    const std::vector<State>& States() const { return states; }
    const std::vector<Transition>& Transitions() const { return transitions; }
    /// Names of all events, each once.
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

    std::string address;  ///< where it comes from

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

/// In content, a machine is the address of its document: "machines/mannequin".
template <>
struct Codec<std::shared_ptr<const StateTable>> {
    static void Read(const Json& json, std::shared_ptr<const StateTable>& value, Reader& reader);
    static void Write(const std::shared_ptr<const StateTable>& value, Json& json) {
        Parts::Put(json, value ? value->address : "");
    }
};

/// All machines in use, each made ready once.
class StateTables {
public:
    explicit StateTables(World& world) : world(world) {}
    /// None if there is no such document. What is wrong with it goes to the reader when it is first asked for.
    std::shared_ptr<const StateTable> Find(const std::string& address, Reader& reader);

private:
    World& world;
    std::map<std::string, std::shared_ptr<const StateTable>, std::less<>> tables;
};

}  // namespace Corvane::Engine
