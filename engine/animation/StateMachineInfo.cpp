#include "engine/animation/StateMachineInfo.h"

#include <nlohmann/json.hpp>

#include "engine/base/Text.h"

namespace Corvane::Engine {

void TransitionInfo::Describe(Type<TransitionInfo>& type) {
    type.Fields<&TransitionInfo::from, &TransitionInfo::except, &TransitionInfo::to, &TransitionInfo::when,
                &TransitionInfo::exitTime, &TransitionInfo::blend, &TransitionInfo::offset, &TransitionInfo::keepsPhase,
                &TransitionInfo::interrupts, &TransitionInfo::clears>();
}

void OverlayInfo::Describe(Type<OverlayInfo>& type) {
    type.Fields<&OverlayInfo::clip, &OverlayInfo::weightParameter, &OverlayInfo::isArmsOnly,
                &OverlayInfo::isSmoothed>();
}

void StateInfo::Describe(Type<StateInfo>& type) {
    type.Fields<&StateInfo::name, &StateInfo::clip, &StateInfo::speed, &StateInfo::speedParameter,
                &StateInfo::timeOffsetParameter, &StateInfo::isMirrored, &StateInfo::poseClips,
                &StateInfo::poseParameter, &StateInfo::poseParameterStep, &StateInfo::overlays,
                &StateInfo::latchedParameters, &StateInfo::enter, &StateInfo::exit, &StateInfo::done>();
}

void StateMachineInfo::Describe(Type<StateMachineInfo>& type) {
    type.Fields<&StateMachineInfo::extends, &StateMachineInfo::parameters, &StateMachineInfo::groups,
                &StateMachineInfo::states, &StateMachineInfo::transitions, &StateMachineInfo::clips>();
}

void StateMachineInfo::MergeBase(const StateMachineInfo& base) {
    parameters.insert(base.parameters.begin(), base.parameters.end());
    groups.insert(base.groups.begin(), base.groups.end());
    transitions.insert(transitions.end(), base.transitions.begin(), base.transitions.end());
    // Merges the base machine's states or clips into those of this machine. Base items come first, so that both
    // machines have the same initial state. Items of this machine replace base items with the same name.
    const auto merge = [](auto& own, auto result) {
        for (auto& item : own) {
            const auto same = std::ranges::find(result, item.name, [](const auto& other) { return other.name; });
            if (same == result.end()) {
                result.push_back(std::move(item));
            } else {
                *same = std::move(item);
            }
        }
        own = std::move(result);
    };
    merge(states, base.states);
    merge(clips, base.clips);
}

void Codec<ParameterInfo>::Read(const Json& json, ParameterInfo& value, JsonReadContext& context) {
    if (json.is_number()) {
        value = {ParameterKind::Number, json.get<float>()};
    } else if (json.is_boolean()) {
        value = {ParameterKind::Bool, json.get<bool>() ? 1.0f : 0.0f};
    } else if (json == "trigger") {
        value = {ParameterKind::Trigger, 0};
    } else {
        context.ReportError("expected a number, true, false or \"trigger\"");
    }
}

void Codec<ParameterInfo>::Write(const ParameterInfo& value, Json& json) {
    if (value.kind == ParameterKind::Trigger) return void(json = "trigger");
    json = value.kind == ParameterKind::Bool ? Json(value.initialValue != 0) : Json(value.initialValue);
}

namespace {
struct Operator {
    std::string_view text;
    Comparison compare;
};
constexpr Operator kOperators[] = {
    {"!=", Comparison::NotEqual}, {"=", Comparison::Equal}, {"<", Comparison::Below}, {">", Comparison::Above}};
}  // namespace

void Codec<ConditionInfo>::Read(const Json& json, ConditionInfo& value, JsonReadContext& context) {
    if (!json.is_string()) return context.ReportError("expected a condition like \"angle < 0\"");
    const auto text = json.get<std::string>();
    for (const auto& [symbol, compare] : kOperators) {
        const size_t at = text.find(symbol);
        if (at == text.npos) continue;
        const Json number = Json::parse(text.substr(at + symbol.size()), nullptr, false);
        if (!number.is_number()) return context.ReportError("\"" + text + "\" doesn't compare with a number");
        value = {std::string(Trim(std::string_view(text).substr(0, at))), compare, number.get<float>()};
        return;
    }
    const bool isNegated = text.starts_with('!');
    value = {text.substr(isNegated), isNegated ? Comparison::Equal : Comparison::NotEqual, 0};
}

void Codec<ConditionInfo>::Write(const ConditionInfo& value, Json& json) {
    const auto symbol = std::ranges::find(kOperators, value.comparison, &Operator::compare);
    json = value.parameter + " " + std::string(symbol->text) + " " + Json(value.value).dump();
}

}  // namespace Corvane::Engine
