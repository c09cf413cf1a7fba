// Part of MainMenu: opening the shop and returning from it.

#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

void MainMenu::ShopClicked(int tab) {
    if (!BlockButtons()) AudioManager::PlayClickSound();
    ShowShop(tab);
}

void MainMenu::ShowShop(int tab) {
    MenuEntry* shop = FindEntry("shop");
    if (BlockButtons() || !shop) return;
    if (currentEntry != shop) PreviousSelectedContext.screen = currentEntry ? currentEntry->name : "";
    StartRoutine(EnterShop(shop, tab));
}

Routine MainMenu::EnterShop(MenuEntry* shop, int tab) {
    co_await LoadScreen(shop->name, LoadingType::Overlay);
    auto* window = FindScreen<ShopWindow>(shop->name);
    if (!window) co_return ShowErrorToast();
    const bool isAlreadyOpen = currentEntry == shop;
    if (!isAlreadyOpen) ShowScreen(*shop);
    window->OpenShop(tab, isAlreadyOpen);
}

void MainMenu::GameToShop(const MenuMode& from) {
    GameInfo& gameInfo = GameInfo::Instance();
    gameInfo.goToShop = false;
    ShopClicked(0);
    PreviousSelectedContext = {.screen = std::string(from.name), .id = gameInfo.pratciseId};
}

void MainMenu::ShopBackClicked() {
    if (BlockButtons()) return;
    AudioManager::PlayClickSound();
    MenuEntry* previousEntry = FindEntry(std::exchange(PreviousSelectedContext.screen, {}));
    if (!previousEntry) return BackClicked(false);
    if (MenuScreen* screen = previousEntry->Screen()) {
        screen->ResetWindow();
        screen->isReturning = true;
    }
    StartRoutine(ReturnFromShop(previousEntry));
}

/// Returns to the screen from which the shop was opened, and reopens the match preview if it was open.
Routine MainMenu::ReturnFromShop(MenuEntry* previousEntry) {
    const int layer = PreviousSelectedContext.modeLayer;
    co_await ShowScreen(previousEntry, !PreviousSelectedContext.isTeamSelection);
    const Ref<GameMode> mode(dynamic_cast<GameMode*>(previousEntry->Screen()));
    if (layer == 0 || !mode || currentScreen != mode) co_return;
    co_await Until([this] { return IsAcceptingInput(); });
    if (!mode || currentScreen != mode) co_return;
    PreviousSelectedContext.modeLayer = layer;
    mode->PreviewMatch();
}

}  // namespace Corvane::KeldarFootball
