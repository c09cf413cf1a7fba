// Opens the legacy profile screen, for a player who has played a season and a tournament.

#include "game/debug/walks/MenuScenario.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

class ProfileScenario final : public MenuScenario {
public:
    ProfileScenario() { name = "legacy/profile", quitsWhenDone = false; }
    Routine Run(MenuNavigator& navigator, std::string) override {
        for (const char* mode : {"season", "tournament"}) {
            MenuScenario* scenario = Find(mode);
            std::string nothing;
            co_await scenario->Run(navigator, nothing);
        }
        MainMenu::Instance()->GoTo("legacy/profile");
        co_await navigator.WaitUntilScreenReady();
    }
};

const Registration<MenuScenario, ProfileScenario> kProfileScenario;

}  // namespace

}  // namespace Corvane::KeldarFootball
