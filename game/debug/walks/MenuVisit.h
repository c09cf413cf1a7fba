#pragma once

#include "game/debug/walks/MenuTrip.h"

namespace Corvane::KeldarFootball {

/// Opens the menu for developers who work on a screen: without the splash screen, with the basic training completed,
/// and with separate saves. "menu/settings" opens the settings and stays there.
class MenuVisit : public Component {
public:
    static void Describe(Type<MenuVisit>&) {}

    /// Redirects all saves to a subfolder of the player's data from now on. Call this before anything else is read.
    static void UseSeparateSaves(World& world, std::string_view folder, bool startsFresh);
    /// Completes the basic training. Until then, the menu shows the training map instead of the home screen.
    static void CompleteBasics();

    /// The names of screens that no button opens, such as "reward" or "rate".
    static std::vector<std::string_view> HiddenScreens();
    static void ShowHiddenScreen(std::string_view name);

    void OnCreate() override;
    void OnStart() override;

private:
    Routine ShowScreen(std::string screen);
    Routine RunTrip(MenuTrip& trip, std::string wanted);
    MenuNavigator navigator{*this};
};

}  // namespace Corvane::KeldarFootball
