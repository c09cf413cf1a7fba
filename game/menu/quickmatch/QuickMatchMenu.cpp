// The menu entry for the quick match, in which the player can choose any two teams.

#include "game/foundation/basics/Core.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

class QuickMatchMenu final : public MenuMode {
public:
    QuickMatchMenu() {
        name = "quick-match", titleKey = "menu_quickmatch";
        tipTextKey = "info_quickmatch", tipSeenSaveKey = Core::MainMenuTutorialQuickMatch;
        gameType = GameType::QuickMatch;
    }

    void Open(bool skipOverview) override {
        if (auto* window = dynamic_cast<MatchPreviewer*>(ModeScreen())) window->SetupQuickMatch();
        MenuMode::Open(skipOverview);
    }
    void SetKit(KitType /*kit*/, int kitId) override {
        if (auto* window = dynamic_cast<MatchPreviewer*>(ModeScreen())) window->SelectKit(kitId);
    }
};

const Registration<MenuMode, QuickMatchMenu> kQuickMatchMenu;

}  // namespace

}  // namespace Corvane::KeldarFootball
