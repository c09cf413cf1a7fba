#include "game/menu/home/MainMenuButtonsWindow.h"

#include "game/menu/app/MainMenu.h"
#include "game/menu/home/Onboarding.h"
#include "game/menu/pieces/MainMenuButton.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<MainMenuButtonsWindow> kMainMenuButtonsWindow;
}

void MainMenuButtonsWindow::Describe(Type<MainMenuButtonsWindow>& type) {
    type.Base<MenuScreen>();
    type.Field("light", &MainMenuButtonsWindow::menuAnimation);
    type.Fields<&MainMenuButtonsWindow::coins>();
}

void MainMenuButtonsWindow::SetupMode() { coins->SetState(true); }

void MainMenuButtonsWindow::Show() {
    MenuScreen::Show();
    coins->ShowEarnings();
    menuAnimation->Show();
    Onboarding::StartIfRequested(GetObject());
}

void MainMenuButtonsWindow::Hide() {
    MenuScreen::Hide();
    menuAnimation->Hide();
}

void MainMenuButtonsWindow::UpdateBadges() {
    GetObject().ForEach<MainMenuButton>([](MainMenuButton& button) { button.UpdateBadge(); });
}

}  // namespace Corvane::KeldarFootball
