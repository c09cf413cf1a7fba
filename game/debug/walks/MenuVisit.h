#pragma once

#include "game/debug/walks/MenuTrip.h"

namespace Corvane::KeldarFootball {

/// Opens a single screen of the menu for developers. "menu/settings" opens the settings and stays there. There is no
/// splash screen, the basic training is already completed, and the player's own saves aren't touched.
class MenuVisit : public Component {
public:
    static void Describe(Type<MenuVisit>&) {}

    /// Redirects all saves to a subfolder of the player's data, and empties it first if `startsFresh`. Call this before
    /// any save is loaded.
    static void UseSeparateSaves(World& world, std::string_view folder, bool startsFresh);
    /// Completes the basic training. Until that is done, the menu shows the training map instead of the home screen.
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
