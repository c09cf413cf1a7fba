#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/animation/Clip.h"

namespace Corvane::Engine {

// A state machine as content writes it:
//
//     { "parameters": { "speed": 0, "dribble": false, "pass": "trigger" },
//       "states": [ { "name": "Stand" }, { "name": "jogging", "speedBy": "moveSpeed" }, … ],
//       "transitions": [ { "from": ["Stand"], "to": "jogging", "when": ["dribble", "angle < 0"], "blend": 0.05 }, … ],
//       "clips": [ { "name": "Stand", "length": 2, "loops": true, "keys": […] }, … ] }

enum class ParameterKind { Number, Switch, Trigger };

struct ParameterInfo {
    ParameterKind kind = ParameterKind::Number;
    float initial = 0;  ///< 1 for a switch that is on
};

/// In content a parameter is its first value: a number, true or false; or "trigger".
template <>
struct Codec<ParameterInfo> {
    static void Read(const Json& json, ParameterInfo& value, Reader& reader);
    static void Write(const ParameterInfo& value, Json& json);
};

enum class Compare { Is, IsNot, Above, Below };

/// In content: "dribble", "!dribble", "iTrick = 3", "iTrick != 3", "angle < 0", "angle > 45".
struct ConditionInfo {
    std::string parameter;
    Compare compare = Compare::IsNot;
    float value = 0;
};
template <>
struct Codec<ConditionInfo> {
    static void Read(const Json& json, ConditionInfo& value, Reader& reader);
    static void Write(const ConditionInfo& value, Json& json);
};

/// Begins when all its conditions hold, and uses up the triggers among them. Whatever state it leaves, its name is that
/// of both: "Stand -> jogging".
struct TransitionInfo {
    std::vector<std::string> from;    ///< empty: any state but its target
    std::vector<std::string> except;  ///< … and but these
    std::string to;
    std::vector<ConditionInfo> when;
    float exitTime = -1;      ///< share of the source state that must have run; below 0: any
    float blend = 0.1f;       ///< seconds
    float offset = 0;         ///< share at which the target state begins
    bool keepsPhase = false;  ///< begins where the source stands in its round: from one way of running into another
    bool interrupts = false;  ///< may also begin while its source state still blends in
    std::vector<std::string> clears;  ///< other triggers that it uses up
    static void Describe(Type<TransitionInfo>& type);
};

struct StateInfo {
    std::string name;
    std::string clip;         ///< the one of its own name unless given
    float speed = 1;          ///< 0: shows one pose
    std::string speedBy;      ///< parameter that multiplies the speed
    std::string offsetBy;     ///< parameter by which its time is ahead, for figures out of step
    bool isMirrored = false;  ///< sides swapped
    /// Shows these clips instead of its own, mixed by a parameter: 0 is the first, 1 the second. Its own clip still
    /// gives its length, way and events. A change of the parameter takes a moment.
    std::vector<std::string> poses;
    std::string poseBy;
    float poseStep = 1;                ///< of the parameter from one pose to the next
    std::string over, overBy;          ///< a clip laid over them by a parameter from 0 to 1
    std::vector<std::string> latched;  ///< parameters that keep, for this state, the value that they had on entry
    std::string enter, exit;           ///< actions to call: "MenuWindow.AnimationFinished(1)"
    std::string done;                  ///< the event without which the state must not be left: somebody waits for it
    static void Describe(Type<StateInfo>& type);
};

/// What a machine does, as a table.
struct StateMachineInfo {
    std::string extends;  ///< address of a machine that this one adds to; its own transitions are tried first
    std::map<std::string, ParameterInfo> parameters;
    std::map<std::string, std::vector<std::string>> groups;  ///< names for several states, in `from` and `except`
    std::vector<StateInfo> states;                           ///< it starts in the first one
    std::vector<TransitionInfo> transitions;                 ///< tried in their order
    std::vector<Clip> clips;
    static void Describe(Type<StateMachineInfo>& type);
    /// Takes in the machine that it extends.
    void Add(const StateMachineInfo& base);
};

}  // namespace Corvane::Engine
