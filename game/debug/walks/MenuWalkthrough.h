#pragma once

#include "game/debug/walks/MenuNavigator.h"

namespace Corvane::KeldarFootball {

/// Visits every screen of the menu in headless runs. Prints load times and failures in a machine-readable format for
/// the tests.
class MenuWalkthrough : public Component {
public:
    static void Describe(Type<MenuWalkthrough>&) {}

    /// Whether an automated run with this name exists:
    ///
    ///     (empty)    visits every screen twice
    ///     failing    does the same while most loads fail
    ///     returns    enters the menu in every state that a match or level can leave behind
    static bool HasWalkthrough(std::string_view name);
    void StartWalkthrough(const std::string& name);

private:
    struct MenuEntryState;

    Routine VisitAllScreens(bool shouldSimulateFailures);
    Routine VisitScreen(std::string_view screenName, MenuNavigator::BackMethod backMethod);
    Routine TestAllEntryStates();
    Routine TestEntryState(const MenuEntryState& state);
    Routine EnterMenu();
    Routine DismissScreen(std::string_view screenName);

    MenuNavigator navigator{*this};
    float simulatedLoadTime = 0, realLoadTime = 0;  ///< how long it took until the menu accepted taps
    int shownScreenCount = 0, failedScreenCount = 0, stuckScreenCount = 0;
};

}  // namespace Corvane::KeldarFootball
