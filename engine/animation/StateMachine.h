#pragma once

#include <functional>
#include <map>
#include <span>
#include <string>
#include <vector>

#include "engine/animation/Clip.h"
#include "engine/base/Hash.h"

namespace Corvane::Engine {

enum class ParameterKind { Float, Int, Bool, Trigger };

struct ParameterInfo {
    std::string name;
    ParameterKind kind = ParameterKind::Float;
    float initial = 0;
    static void Describe(Type<ParameterInfo>& type);
};

enum class Compare { Is, IsNot, Above, Below };

struct Condition {
    std::string parameter;
    Compare compare = Compare::Is;
    float value = 1;  ///< a switch or trigger that is on counts as 1
    static void Describe(Type<Condition>& type);
};

struct TransitionInfo {
    /// Its source state, or several; empty for any state that is not the target itself.
    std::vector<std::string> from;
    std::string to;
    std::vector<Condition> conditions;
    float exitTime = -1;  ///< share of the source state that must have run; below 0: any
    float blend = 0.1f;   ///< seconds
    float offset = 0;     ///< where in the target state it begins, 0 to 1
    bool interrupts = false;         ///< may begin while another transition runs
    std::vector<std::string> clears;  ///< triggers that it uses up besides those of its conditions
    static void Describe(Type<TransitionInfo>& type);
};

struct StateInfo {
    std::string name, clip;
    float speed = 1;
    std::string speedParameter;  ///< multiplies the speed
    std::vector<std::string> latched;  ///< parameters that keep, for this state, the value they had on entry
    std::string enter, exit;     ///< actions to call: "MenuWindow.AnimationFinished(1)"
    std::string done;            ///< the event without which the state must not be left, for the log
    static void Describe(Type<StateInfo>& type);
};

/// What a machine does, as a table: transitions are tried in their order.
struct StateMachineInfo {
    std::vector<ParameterInfo> parameters;
    std::vector<StateInfo> states;  ///< the first one is where it starts
    std::vector<TransitionInfo> transitions;
    std::vector<Clip> clips;
    static void Describe(Type<StateMachineInfo>& type);
};

/// Reads parameters while clips are evaluated: latched values first.
class ParameterReader {
public:
    virtual ~ParameterReader() = default;
    virtual float Get(NameHash name) const = 0;
};

/// The way of the root in one step, in its own directions.
struct RootMotion {
    Vec3 move{0};
    float turn = 0;  ///< degrees
};

/// Lets code shape what a clip does by parameters: a stride by speed, a turn by an angle. Clips without one play as
/// written. A game registers them by name of the clip.
struct ClipShaper {
    /// The way of the root between two shares of the clip; `seconds` is the time between them at speed 1.
    std::function<RootMotion(const Clip&, float from, float to, float seconds, const ParameterReader&)> root;
    std::function<Pose(const Clip&, float share, const ParameterReader&)> pose;
};
std::map<std::string, ClipShaper, std::less<>>& ClipShapers();

}  // namespace Corvane::Engine
