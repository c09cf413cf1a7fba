#pragma once

#include "engine/base/Registration.h"
#include "game/debug/walks/MenuNavigator.h"

namespace Corvane::KeldarFootball {

/// Base class for automated runs through a part of the menu. The scene "menu/preview" starts the scenario named
/// "preview". To add a scenario, register it with a static Registration.
class MenuScenario {
public:
    virtual ~MenuScenario() = default;
    std::string_view name;      ///< ends with a slash if an argument follows, such as the team's id in "team-editor/6"
    bool quitsWhenDone = true;  ///< whether the scenario ends the run; otherwise, the last screen stays open
    bool playsRealMatches = false;  ///< whether the scenario plays a match or a level on the pitch
    /// All values that can follow the scenario's name in a scene name, such as "6" in "team-editor/6". Tests run the
    /// scenario with each of them.
    virtual std::vector<std::string> PossibleArguments() const { return {""}; }
    /// Called before the menu is entered.
    virtual void Prepare() {}
    /// Called once the menu is open and accepts taps.
    virtual Routine Run(MenuNavigator& navigator, std::string argument) = 0;

    /// The scenario for the scene path `path`, or nullptr. If several names match, the longest one wins.
    static MenuScenario* Find(std::string_view path) {
        MenuScenario* best = nullptr;
        for (MenuScenario* scenario : Registry<MenuScenario>::All()) {
            const bool isMatch =
                scenario->name == path || (scenario->name.ends_with('/') && path.starts_with(scenario->name));
            if (isMatch && (!best || scenario->name.size() > best->name.size())) best = scenario;
        }
        return best;
    }
};

}  // namespace Corvane::KeldarFootball
