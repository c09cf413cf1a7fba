#pragma once

#include "game/debug/walks/MenuScenario.h"

namespace Corvane::KeldarFootball {

/// Opens a single screen of the menu for developers. For example, the scene "menu/settings" opens the settings. Skips
/// the splash screen and the basic training, and uses separate saves.
class MenuScreenLauncher : public Component {
public:
    static void Describe(Type<MenuScreenLauncher>&) {}

    /// Redirects all saves to a subfolder of the data folder, and empties that subfolder if `shouldClear` is true. Call
    /// before any save is loaded.
    static void UseSeparateSaves(World& world, std::string_view folder, bool shouldClear);
    /// Marks the basic training as completed. Otherwise, the menu would show the training map instead of the home
    /// screen.
    static void CompleteBasicTraining();

    /// The names of the screens that can't be opened with a button, such as "reward" or "rate".
    static std::vector<std::string_view> PopupScreenNames();
    static void ShowPopupScreen(std::string_view name);

    void OnCreate() override;
    void OnStart() override;

private:
    Routine ShowScreen(std::string screenName);
    Routine RunScenario(MenuScenario& scenario, std::string path);
    MenuNavigator navigator{*this};
};

}  // namespace Corvane::KeldarFootball
