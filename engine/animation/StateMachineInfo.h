#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/animation/Clip.h"

namespace Corvane::Engine {

// Content format of a state machine:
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

/// Content format: the initial value (a number, true or false), or "trigger".
template <>
struct Codec<ParameterInfo> {
    static void Read(const Json& json, ParameterInfo& value, Reader& reader);
    static void Write(const ParameterInfo& value, Json& json);
};

enum class Compare { Is, IsNot, Above, Below };

/// Content format: "dribble", "!dribble", "iTrick = 3", "iTrick != 3", "angle < 0", "angle > 45".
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

/// Starts when all its conditions hold, and resets the triggers among them. Its runtime name contains the actual source
/// state: "Stand -> jogging".
struct TransitionInfo {
    std::vector<std::string> from;    ///< empty: any state except the target
    std::vector<std::string> except;  ///< states excluded from `from`
    std::string to;
    std::vector<ConditionInfo> when;
    float exitTime = -1;              ///< normalised time that the source state must have reached; below 0: any
    float blend = 0.1f;               ///< in seconds
    float offset = 0;                 ///< normalised time at which the target state starts
    bool keepsPhase = false;          ///< starts at the loop position of the source, e.g. between two ways of running
    bool interrupts = false;          ///< may start while its source state is still blending in
    std::vector<std::string> clears;  ///< other triggers that it resets
    static void Describe(Type<TransitionInfo>& type);
};

struct StateInfo {
    std::string name;
    std::string clip;         ///< empty: the clip with the name of the state
    float speed = 1;          ///< 0: holds one pose
    std::string speedBy;      ///< parameter that multiplies the speed
    std::string offsetBy;     ///< parameter added to its normalised time, to desynchronise characters
    bool isMirrored = false;  ///< left and right swapped
    /// Clips shown instead of its own, blended by a parameter: 0 is the first, 1 the second. Its own clip still defines
    /// length, root motion and events. Parameter changes are smoothed.
    std::vector<std::string> poses;
    std::string poseBy;
    float poseStep = 1;                ///< change of `poseBy` from one pose to the next
    std::string over, overBy;          ///< a clip blended over the pose by a parameter from 0 to 1
    std::vector<std::string> latched;  ///< parameters that keep their value from the start of this state
    std::string enter, exit;           ///< actions to call, e.g. "MenuWindow.AnimationFinished(1)"
    std::string done;                  ///< event that other code waits for; leaving the state before it logs a warning
    static void Describe(Type<StateInfo>& type);
};

/// A state machine as defined in content.
struct StateMachineInfo {
    std::string extends;  ///< address of a base machine, whose transitions are tried last
    std::map<std::string, ParameterInfo> parameters;
    /// Names for sets of states, for use in `from` and `except`.
    std::map<std::string, std::vector<std::string>> groups;
    std::vector<StateInfo> states;            ///< the first one is the initial state
    std::vector<TransitionInfo> transitions;  ///< tried in this order
    std::vector<Clip> clips;
    static void Describe(Type<StateMachineInfo>& type);
    /// Merges in the base machine.
    void Add(const StateMachineInfo& base);
};

}  // namespace Corvane::Engine
