#pragma once

#include <gtest/gtest.h>

#include "engine/animation/StateMachine.h"

namespace Corvane::Engine {

/// Parses a state machine from JSON, which must have no errors.
inline std::shared_ptr<const StateTable> MakeTable(const char* content) {
    JsonReadContext context("machine");
    StateMachineInfo info;
    Codec<StateMachineInfo>::Read(*ParseJson(content), info, context);
    auto table = std::make_shared<StateTable>(std::move(info), context);
    for (const std::string& problem : context.errors) ADD_FAILURE() << problem;
    return table;
}

inline std::string NameOf(const StateMachine& machine, const AnimatorStateSnapshot& state) {
    const int place = machine.GetStateTable().FindState(state.name);
    return place < 0 ? "" : machine.GetStateTable().States()[size_t(place)].info->name;
}

/// The state changes and events since the last call, such as "+Stand -run Shoot(1)".
inline std::string TakeChanges(StateMachine& machine) {
    std::string news;
    for (const StateMachine::StateChange& change : machine.stateChanges) {
        news += (change.wasEntered ? "+" : "-") + change.state->info->name + " ";
    }
    for (const StateTable::Event* event : machine.raisedEvents) {
        news += machine.GetStateTable().ActionNames()[size_t(event->actionIndex)] + "(" +
                JsonAccess::ToText(JsonAccess::ArrayItem(*event->arguments, 0)) + ") ";
    }
    machine.stateChanges.clear();
    machine.raisedEvents.clear();
    return news.substr(0, news.find_last_not_of(' ') + 1);
}

}  // namespace Corvane::Engine
