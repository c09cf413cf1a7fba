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
    float initial = 0;  ///< 0 or 1 for a switch
};

/// Content format: the initial value (a number, true or false), or "trigger".
template <>
struct Codec<ParameterInfo> {
    static void Read(const Json& json, ParameterInfo& value, Reader& reader);
    static void Write(const ParameterInfo& value, Json& json);
};

enum class Compare { Equal, NotEqual, Above, Below };

/// Content format: "dribble", "!dribble", "iTrick = 3", "iTrick != 3", "angle < 0", "angle > 45".
struct ConditionInfo {
    std::string parameter;
    Compare compare = Compare::NotEqual;
    float value = 0;
};
template <>
struct Codec<ConditionInfo> {
    static void Read(const Json& json, ConditionInfo& value, Reader& reader);
    static void Write(const ConditionInfo& value, Json& json);
};

/// Starts when all its conditions are true, and resets the triggers among them. Its name at runtime contains the actual
/// source state, e.g. "Stand -> jogging".
struct TransitionInfo {
    std::vector<std::string> from;    ///< if empty: any state except `to`
    std::vector<std::string> except;  ///< exceptions from `from`
    std::string to;
    std::vector<ConditionInfo> when;
    float exitTime = -1;  ///< normalised time that the source state must have reached; no limit if below 0
    float blend = 0.1f;   ///< duration in seconds
    float offset = 0;     ///< normalised time at which the target state starts
    /// starts at the source's position in the loop, e.g. when a walk becomes a run
    bool keepsPhase = false;
    bool interrupts = false;          ///< can start while the source state is still blending in
    std::vector<std::string> clears;  ///< further triggers that it resets
    static void Describe(Type<TransitionInfo>& type);
};

struct StateInfo {
    std::string name;
    std::string clip;         ///< if empty: the clip with the same name as the state
    float speed = 1;          ///< 0 holds a single pose
    std::string speedBy;      ///< parameter that multiplies the speed
    std::string offsetBy;     ///< parameter that is added to the normalised time, so that characters aren't in sync
    bool isMirrored = false;  ///< swaps left and right
    /// Clips shown instead of `clip`, blended by the parameter `poseBy`: 0 is the first, `poseStep` the second. Changes
    /// of the parameter are smoothed. `clip` still defines duration, root motion and events.
    std::vector<std::string> poses;
    std::string poseBy;
    float poseStep = 1;                ///< difference of `poseBy` between two clips in `poses`
    std::string over, overBy;          ///< a clip that is blended over the pose, and the parameter for its weight
    std::vector<std::string> latched;  ///< parameters that keep the value they had when this state began
    std::string enter, exit;           ///< actions to call, e.g. "MenuWindow.AnimationFinished(1)"
    std::string done;  ///< an event that other code waits for; a warning is logged if the state is left before it
    static void Describe(Type<StateInfo>& type);
};

/// A state machine as defined in content.
struct StateMachineInfo {
    std::string extends;  ///< address of a base machine; transitions of the base are tried last
    std::map<std::string, ParameterInfo> parameters;
    /// Named sets of states, for use in `from` and `except`.
    std::map<std::string, std::vector<std::string>> groups;
    std::vector<StateInfo> states;            ///< the first one is the initial state
    std::vector<TransitionInfo> transitions;  ///< tried in this order
    std::vector<Clip> clips;
    static void Describe(Type<StateMachineInfo>& type);
    void MergeBase(const StateMachineInfo& base);
};

}  // namespace Corvane::Engine
