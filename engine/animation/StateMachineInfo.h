#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/animation/Clip.h"

namespace Corvane::Engine {

// JSON format of a state machine:
//
//     { "parameters": { "speed": 0, "dribble": false, "pass": "trigger" },
//       "states": [ { "name": "Stand" }, { "name": "jogging", "speedParameter": "moveSpeed" }, … ],
//       "transitions": [ { "from": ["Stand"], "to": "jogging", "when": ["dribble", "angle < 0"], "blend": 0.05 }, … ],
//       "clips": [ { "name": "Stand", "length": 2, "loops": true, "keys": […] }, … ] }

enum class ParameterKind { Number, Bool, Trigger };

struct ParameterInfo {
    ParameterKind kind = ParameterKind::Number;
    float initialValue = 0;  ///< initial value; 0 or 1 for a switch
};

/// JSON format of a parameter: its initial value (a number, true or false), or "trigger".
template <>
struct Codec<ParameterInfo> {
    static void Read(const Json& json, ParameterInfo& value, JsonReadContext& context);
    static void Write(const ParameterInfo& value, Json& json);
};

enum class Comparison { Equal, NotEqual, Above, Below };

/// A condition of a transition. In JSON, it is a string such as "dribble", "!dribble", "iTrick = 3", "iTrick != 3",
/// "angle < 0" or "angle > 45".
struct ConditionInfo {
    std::string parameter;
    Comparison comparison = Comparison::NotEqual;
    float value = 0;
};
template <>
struct Codec<ConditionInfo> {
    static void Read(const Json& json, ConditionInfo& value, JsonReadContext& context);
    static void Write(const ConditionInfo& value, Json& json);
};

/// A transition between two states. It starts when all its conditions are met, and resets the triggers among them. At
/// runtime, it is identified by the names of both states, e.g. "Stand -> jogging".
struct TransitionInfo {
    std::vector<std::string> from;    ///< source states; if empty, any state except `to`
    std::vector<std::string> except;  ///< states to exclude from `from`
    std::string to;
    std::vector<ConditionInfo> when;
    float exitTime = -1;  ///< earliest normalised time in the source state; no limit if negative
    float blend = 0.1f;   ///< duration of the blend in seconds
    float offset = 0;     ///< normalised start time in the target state
    /// Whether the target state starts at the source state's current position in the loop, e.g. to continue the steps
    /// when a walk becomes a run.
    bool keepsPhase = false;
    bool interrupts = false;          ///< can start while the source state is still being blended in
    std::vector<std::string> clears;  ///< additional triggers that the transition resets
    static void Describe(Type<TransitionInfo>& type);
};

/// A clip that is blended over the poses of a state.
struct OverlayInfo {
    std::string clip, weightParameter;
    bool isArmsOnly = false;  ///< only moves the arms, e.g. to put the hands on the hips while walking
    bool isSmoothed = true;   ///< if false, the weight follows its parameter immediately
    static void Describe(Type<OverlayInfo>& type);
};

struct StateInfo {
    std::string name;
    std::string clip;            ///< name of the clip; if empty, the state's name is used
    float speed = 1;             ///< playback speed; 0 holds a single pose
    std::string speedParameter;  ///< parameter that multiplies `speed`
    /// Parameter that is added to the normalised time, so that characters don't move in sync.
    std::string timeOffsetParameter;
    bool isMirrored = false;  ///< swaps left and right
    /// Clips to display instead of `clip`, blended by the parameter `poseParameter`: 0 selects the first clip,
    /// `poseParameterStep` the second, and so on. The duration, root motion and events still come from `clip`.
    std::vector<std::string> poseClips;
    std::string poseParameter;
    float poseParameterStep = 1;  ///< difference in `poseParameter` between consecutive clips in `poseClips`
    /// Clips to blend over the pose, in this order. Each has a parameter that controls its weight.
    std::vector<OverlayInfo> overlays;
    std::vector<std::string> latchedParameters;  ///< parameters that keep the values they had when the state began
    /// Functions to call when the state is entered or left, e.g. "MenuWindow.AnimationFinished(1)".
    std::string enter, exit;
    /// The name of an animation event that other code waits for. Logs a warning if a transition leaves the state before
    /// the event has occurred, unless the transition can start from any state.
    std::string done;
    static void Describe(Type<StateInfo>& type);
};

/// A state machine as defined in content.
struct StateMachineInfo {
    std::string extends;  ///< address of a base machine to inherit from; its transitions are tried last
    std::map<std::string, ParameterInfo> parameters;
    /// Named groups of states, for use in `from` and `except`.
    std::map<std::string, std::vector<std::string>> groups;
    /// The first state is the initial one. If there is a base machine, its first state is the initial one instead.
    std::vector<StateInfo> states;
    std::vector<TransitionInfo> transitions;  ///< in the order in which they are tried
    std::vector<Clip> clips;
    static void Describe(Type<StateMachineInfo>& type);
    void MergeBase(const StateMachineInfo& base);
};

}  // namespace Corvane::Engine
