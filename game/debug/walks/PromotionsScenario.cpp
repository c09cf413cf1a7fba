// The scene "menu/promotions" shows the screen that promotes other games, with fictional ones. It begins with a
// different game in each run, because each run counts as an app start.

#include "game/debug/walks/MenuScenario.h"
#include "game/foundation/saves/GameData.h"
#include "game/menu/promotions/CrossPromo.h"

namespace Corvane::KeldarFootball {

namespace {

class PromotionsScenario final : public MenuScenario {
public:
    PromotionsScenario() { name = "promotions", quitsWhenDone = false; }

    void Prepare() override {
        PromotionsMenu::Entry().databaseName = "promotions_made_up";
        GameData::SetInt(Core::CrossPromoThisSession, 0);
    }
    Routine Run(MenuNavigator& navigator, std::string) override { return navigator.GoTo("promotions"); }
};

const Registration<MenuScenario, PromotionsScenario> kPromotionsScenario;

}  // namespace

}  // namespace Corvane::KeldarFootball
