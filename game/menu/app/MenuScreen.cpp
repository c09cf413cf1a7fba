#include "game/menu/app/MenuScreen.h"

#include "game/foundation/texts/Loc.h"
#include "game/menu/app/GameMode.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<MenuScreen> kMenuScreen;
const ComponentRegistration<GameMode> kGameMode;
}  // namespace

void MenuScreen::Describe(Type<MenuScreen>& type) { type.Base<MenuWindow>(); }
void GameMode::Describe(Type<GameMode>& type) {
    type.Base<MenuScreen>();
    type.Action("PreviewMatch", &GameMode::PreviewMatch);
}

void GameMode::BackClicked() {
    auto* mode = Entry() ? dynamic_cast<MenuMode*>(FindEntry(Entry()->name)) : nullptr;
    ModeOverview overview;
    if (!mode || !mode->GetOverview(overview)) return MenuScreen::BackClicked();
    AudioManager::PlayClickSound();
    Menu().ShowCompetitionOverview(*mode);
}

void GameMode::PlayMatch() {
    if (SetUpNextMatch()) Menu().PlayClicked();
}

MainMenu& MenuScreen::Menu() const { return *MainMenu::Instance(); }

void MenuScreen::OnCreate() { animator = GetObject().Get<Animator>(); }

void MenuScreen::OnEnable() {
    Loc::LanguageChanged.Subscribe<&MenuScreen::UpdateTexts>(this);
    UpdateTexts();
}
void MenuScreen::OnDisable() { Loc::LanguageChanged.Unsubscribe<&MenuScreen::UpdateTexts>(this); }

void MenuScreen::Show() {
    const bool wasHidden = IsHidden();
    MenuWindow::Show();
    if (!wasHidden || !animator) return;
    isSlidingIn = true;
    animator->SetBool("returning", std::exchange(isReturning, false));
    animator->SetTrigger("show");
}

void MenuScreen::AnimationFinished(MenuWindowAnimationType type) {
    MenuWindow::AnimationFinished(type);
    isSlidingIn = false;
}

void MenuScreen::BackClicked() {
    if (entry && !entry->backScreenName.empty() && !Menu().ReplacementForLockedHome())
        return Menu().GoTo(std::string(entry->backScreenName));
    Menu().BackClicked(false);
}

}  // namespace Corvane::KeldarFootball
