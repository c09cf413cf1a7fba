#pragma once

#include "game/debug/walks/MenuNavigator.h"

namespace Corvane::KeldarFootball {

/// Visits the whole menu in headless runs. Prints load times and failures, in a format that tests rely on.
class MenuWalk : public Component {
public:
    static void Describe(Type<MenuWalk>&) {}

    /// Whether a walk exists: "" visits every screen twice, "failing" does so while most loads fail, and "returns"
    /// enters the menu in every state that play can leave behind.
    static bool Knows(std::string_view name);
    void Begin(const std::string& name);

private:
    struct Return;

    Routine Tour(bool doLoadsFail);
    Routine Look(std::string_view screen, MenuNavigator::Back backMethod);
    Routine Returns();
    Routine ComeBack(const Return& from);
    Routine Enter();
    Routine TapAway(std::string_view screen);

    MenuNavigator guide{*this};
    float after = 0, took = 0;  ///< simulated and real seconds until the menu accepted taps
    int shown = 0, failed = 0, stuck = 0;
};

}  // namespace Corvane::KeldarFootball
