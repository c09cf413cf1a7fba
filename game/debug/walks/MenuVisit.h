#pragma once

#include "game/debug/walks/MenuTrip.h"

namespace Corvane::KeldarFootball {

/// The way into the menu for whoever works on a screen: without splash, with the basics completed, and with data of its
/// own, so that nobody's progress is touched. "menu/settings" opens that window and stays there.
class MenuVisit : public Component {
public:
    static void Describe(Type<MenuVisit>&) {}

    /// From here on everything is saved in a folder below the player's own. Before anything else is read.
    static void UseOwnData(World& world, std::string_view folder, bool beginsAnew);
    /// With the basics open, the menu shows the training map in place of home.
    static void CompleteBasics();

    /// What no button leads to, by name: "reward", "rate" …
    static std::vector<std::string_view> Moments();
    static void ShowMoment(std::string_view name);

    void OnCreate() override;
    void OnStart() override;

private:
    Routine Show(std::string window);
    Routine Travel(MenuTrip& trip, std::string wanted);
    MenuGuide guide{*this};
};

}  // namespace Corvane::KeldarFootball
