// Part of MainMenu: team selection, match preview and kits.

#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

// ---- Team selection ----

void MainMenu::SelectTeam(MenuMode& mode) { StartRoutine(OpenTeamSelection(&mode, false)); }
void MainMenu::ShowCompetitionOverview(MenuMode& mode) { StartRoutine(OpenTeamSelection(&mode, true)); }

Routine MainMenu::OpenTeamSelection(MenuMode* mode, bool isOverview) {
    co_await LoadScreen("team-selection", LoadingType::Overlay);
    auto* chooser = FindScreen<TeamChooser>("team-selection");
    if (!chooser) co_return ShowErrorToast();
    isOverview ? chooser->SetupModeInfo(*mode) : chooser->SetupTeamSelect(*mode);
    PreviousSelectedContext.isTeamSelection = true;
    ShowScreen(*mode, chooser, isOverview ? mode->titleKey : "label_pickteam");
}

void MainMenu::PreloadTeamLogo(int teamId) {
    const TeamDefinition* team = Database::Get<TeamDatabase>().GetTeamById(teamId);
    LazyPicture::PicturePtr flag;
    const auto onLoaded = [menu = Ref<MainMenu>(this)](const LazyPicture::PicturePtr&) {
        if (menu) --menu->loadingLogoCount;
    };
    if (team && !team->GetOrLoadFlag(flag, onLoaded)) ++loadingLogoCount;
}

// ---- Match preview ----

void MainMenu::ShowMatchPreview(const MatchPreview& preview) {
    if (!BlockButtons()) StartRoutine(OpenMatchPreview(preview));
}

Routine MainMenu::OpenMatchPreview(MatchPreview preview) {
    co_await LoadScreen("quick-match", LoadingType::Overlay);
    auto* window = FindScreen<MatchPreviewer>("quick-match");
    if (!window) co_return ShowErrorToast();
    if (auto* mode = dynamic_cast<GameMode*>(currentScreen.Get())) {
        mode->HideWithoutReset();
    } else if (currentScreen) {
        currentScreen->Hide();
    }
    currentScreen = window;
    topLeftMenu->ButtonsActive({});
    topLeftMenu->HeaderActive(true, Loc::Get("match_preview"));
    if (auto* mode = dynamic_cast<MenuMode*>(currentEntry)) preview.playerKit = mode->CurrentTeamChoice();
    window->SetupMatchPreview(preview);
    window->Show();
    AudioManager::PlayClickSound();
}

bool MainMenu::IsPreviewingMatch() const {
    const auto* window = FindScreen<MatchPreviewer>("quick-match");
    return window && currentScreen == window && window->IsPreview();
}

void MainMenu::CancelMatchPreview() {
    auto* mode = dynamic_cast<GameMode*>(currentEntry ? currentEntry->Screen() : nullptr);
    if (!mode) return BackClicked(false);
    currentScreen->Hide();
    currentScreen = mode;
    topLeftMenu->ButtonsActive(currentEntry->VisibleHeaderButtons());
    topLeftMenu->HeaderActive(true, Loc::Get(currentEntry->titleKey));
    mode->isReturning = true;
    mode->ShowWithoutReset();
    AudioManager::PlayClickSound();
}

// ---- Kits ----

void MainMenu::ChooseKitWindowClicked(MenuMode& mode) {
    if (BlockButtons() || mode.CurrentTeamChoice().teamId <= 0) return;
    AudioManager::PlayClickSound();
    StartRoutine(OpenKitChooser(&mode));
}

Routine MainMenu::OpenKitChooser(MenuMode* mode) {
    co_await LoadScreen("kit-chooser", LoadingType::Overlay);
    auto* chooser = FindScreen<KitChooser>("kit-chooser");
    if (!chooser) co_return ShowErrorToast();
    chooser->Setup(*mode);
    chooser->Show();
}

}  // namespace Corvane::KeldarFootball
