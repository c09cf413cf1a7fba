// A detour to the shop leads back to where it began.

#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

void MainMenu::ShopClicked(int tab, bool sound, bool remembersContext) {
    MenuEntry* shop = FindEntry("shop");
    if (BlockButtons() || !shop) return;
    if (sound) AudioManager::Click();
    if (remembersContext && current != shop) PreviousSelectedContext.screen = current ? current->name : "";
    StartRoutine(EnterShop(shop, tab));
}

Routine MainMenu::EnterShop(MenuEntry* shop, int tab) {
    co_await LoadWindow(shop->name, LoadingType::Overlay);
    auto* window = Window<ShopFront>(shop->name);
    if (!window) co_return ShowError();
    const bool inShop = current == shop;
    if (!inShop) Enter(*shop);
    window->OpenShop(tab, inShop);
}

void MainMenu::GameToShop(const MenuMode& from) {
    GameInfo& played = GameInfo::Instance();
    played.goToShop = false;
    PreviousSelectedContext = {.screen = std::string(from.name), .id = played.pratciseId};
    ShopClicked(0, true, false);
}

void MainMenu::ShopBackClicked() {
    AudioManager::Click();
    MenuEntry* before = FindEntry(std::exchange(PreviousSelectedContext.screen, {}));
    if (!before) return BackClicked(false);
    if (MenuScreen* screen = before->Screen()) screen->ResetWindow();
    OpenEntry(before, !PreviousSelectedContext.isTeamSelection);
}

}  // namespace Corvane::KeldarFootball
