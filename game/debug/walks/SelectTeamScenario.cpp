// Opens the legacy team selection for a game mode. The scene "menu/legacy/select-team/season" opens it for the season.

#include "game/debug/walks/MenuScenario.h"
#include "game/legacy/menu/SelectTeamWindow.h"

namespace Corvane::KeldarFootball {

namespace {

class SelectTeamScenario final : public MenuScenario {
public:
    SelectTeamScenario() { name = "legacy/select-team/", quitsWhenDone = false; }

    Routine Run(MenuNavigator& navigator, std::string mode) override {
        SelectTeamMenu& entry = SelectTeamMenu::Entry();
        entry.SetRequestingMode(dynamic_cast<MenuMode*>(FindEntry(mode)));
        MainMenu::Instance()->OpenEntryWithOverview(&entry);
        co_await navigator.WaitUntilScreenReady();
    }
};

const Registration<MenuScenario, SelectTeamScenario> kSelectTeamScenario;

}  // namespace

}  // namespace Corvane::KeldarFootball
