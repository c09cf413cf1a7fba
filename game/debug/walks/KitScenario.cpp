// The scene "menu/kit" opens the kit selection for a club, as the training map does.

#include "game/debug/walks/MenuScenario.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kClub = 4;

class KitScenario final : public MenuScenario {
public:
    KitScenario() { name = "kit", quitsWhenDone = false; }

    Routine Run(MenuNavigator& navigator, std::string) override {
        FindMode(GameType::Pratcise)->SetTeamId(kClub);
        co_await navigator.GoTo("training");
        MainMenu::Instance()->ChooseKitWindowClicked(*FindMode(GameType::Pratcise));
    }
};

const Registration<MenuScenario, KitScenario> kKitScenario;

}  // namespace

}  // namespace Corvane::KeldarFootball
