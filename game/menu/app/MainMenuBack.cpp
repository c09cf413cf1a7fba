// Part of MainMenu: the header's Back button and the device's Back key.

#include "engine/ui/Widgets.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

/// Calls a member function of a window. If the window isn't open, returns false without calling the function.
template <class Window, class... Arguments>
bool CallIfOpen(Window* window, void (Window::*function)(Arguments...), std::type_identity_t<Arguments>... arguments) {
    if (!window || window->IsHidden()) return false;
    (window->*function)(arguments...);
    return true;
}

bool EndWriting(World& world) {
    bool ended = false;
    world.ForEach<TextField>([&](TextField& field) {
        if (!field.IsEditing()) return;
        field.EndEditing();
        ended = true;
    });
    return ended;
}

}  // namespace

void MainMenu::DeviceBackClicked() {
    using BackHandler = bool (*)(MainMenu & menu);
    static constexpr BackHandler kHandlers[] = {
        // The handlers are called in this order until one of them returns true.
        [](MainMenu& menu) { return EndWriting(menu.GetWorld()); },
        [](MainMenu& menu) { return !menu.isStartupDone && !menu.confirmWindow->IsUp(); },
        [](MainMenu& menu) { return menu.loadingAnim->IsActive() || menu.gameModeLoadingAnim->IsActive(); },
        [](MainMenu& menu) { return CallIfOpen(menu.rateWindow.Get(), &RateWindow::Cancel); },
        [](MainMenu& menu) {
            return CallIfOpen(menu.notEnoughMoneyWindow.Get(), &NotEnoughMoney::ButtonClicked, false);
        },
        [](MainMenu& menu) { return !menu.tutorial->IsHidden(); },
        [](MainMenu& menu) { return CallIfOpen(menu.FindScreen("kit-chooser"), &MenuScreen::BackClicked); },
        [](MainMenu& menu) {
            return menu.IsPreviewingMatch() && CallIfOpen(menu.FindScreen("quick-match"), &MenuScreen::BackClicked);
        },
        [](MainMenu& menu) { return CallIfOpen(menu.confirmWindow.Get(), &ConfirmWindow::Cancel, true); },
        [](MainMenu& menu) { return CallIfOpen(menu.helpPopupWindow.Get(), &HelpWindow::Cancel); },
        [](MainMenu& menu) { return !menu.IsAcceptingInput() || menu.currentScreen->BlocksInput(); },
        [](MainMenu& menu) { return menu.currentScreen->CloseTopLayer(); },
        [](MainMenu& menu) { return menu.IsAtHome() && (menu.ShowQuitConfirmWindow(), true); },
        [](MainMenu& menu) { return CallIfOpen(menu.currentScreen.Get(), &MenuScreen::BackClicked); },
    };
    for (const BackHandler handler : kHandlers) {
        if (handler(*this)) return;
    }
}

void MainMenu::BackClicked(bool isHeaderButton) {
    if (isHeaderButton) return DeviceBackClicked();
    if (tutorial->IsHidden()) ResetWindows(true);
}

bool MainMenu::IsAtHome() const {
    const MenuEntry* replacement = ReplacementForLockedHome();
    return currentScreen == home || (replacement && currentScreen == replacement->Screen());
}

void MainMenu::ShowQuitConfirmWindow() { ShowConfirmDialog(*this, ConfirmWindowContext::QuitGame); }

// ---- Dialogs ----

void MainMenu::ShowConfirmDialog(IConfirmWindowClient& client, ConfirmWindowContext question, std::string titleSuffix) {
    if (question == ConfirmWindowContext::Unknown) {
        AudioManager::PlayClickSound();
        return client.DialogConfirm(question);
    }
    confirmWindow->Show();
    confirmWindow->Setup(&client, question, std::move(titleSuffix));
}

void MainMenu::DialogConfirm(ConfirmWindowContext context) {
    if (context == ConfirmWindowContext::QuitGame) GetWorld().Quit();
}

void MainMenu::AskForRating() {
    if (!std::exchange(isAskingForRating, true)) StartRoutine(ShowRateWindow());
}

Routine MainMenu::ShowRateWindow() {
    {
        Asset<Template> dialog("dialogs/rate");
        const MenuGuard guard(*this, LoadingType::Main);
        const auto load = dialog.StartLoading();
        co_await load;
        if (dialog.Get()) rateWindow = GetWorld().Spawn(dialog.Address(), &GetObject())->Get<RateWindow>();
    }
    if (rateWindow) {
        co_await NextFrame();  // wait until the dialog has started
        rateWindow->Show();
        rateWindow->Setup();
        co_await Until([this] { return rateWindow->IsHidden(); });
        rateWindow->GetObject().Destroy();
    }
    isAskingForRating = false;
}

}  // namespace Corvane::KeldarFootball
