#include "game/foundation/windows/NotEnoughMoney.h"

#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<NotEnoughMoney> kNotEnoughMoney;
}

void NotEnoughMoney::Describe(Type<NotEnoughMoney>& type) {
    type.Base<MenuWindow>();
    type.Field("description", &NotEnoughMoney::descText).MarkOptional();
    type.Field("picture", &NotEnoughMoney::descImg).MarkOptional();
    type.Field("coins", &NotEnoughMoney::coinsSprite);
    type.Field("energy", &NotEnoughMoney::energySprite);
    type.Field("shopButton", &NotEnoughMoney::goButtonShop);
    type.Field("okButton", &NotEnoughMoney::goButtonOk);
    type.Action("ButtonClicked", &NotEnoughMoney::ButtonClicked);
    type.Action("HideEvent", &NotEnoughMoney::HideEvent);
    type.RequireActions({"HideEvent"});
}

void NotEnoughMoney::OnCreate() { animator = GetObject().Get<Animator>(); }

void NotEnoughMoney::SetState(bool areCoinsMissing) {
    noCoins = areCoinsMissing;
    if (descText && descImg) {
        descText->SetContent(Loc::Get(noCoins ? "not_enough_coins" : "not_enough_energy"));
        descImg->SetSprite(noCoins ? coinsSprite : energySprite);
    }
    // If the player lacks energy, show a shop button next to the OK button. If they lack coins, only show a wide OK
    // button.
    goButtonShop->SetActive(!noCoins);
    const Vec3 shop = goButtonShop->LocalPosition();
    goButtonOk->SetLocalPosition({noCoins ? -4 : -shop.x, shop.y, 0});
    LayoutRect& rect = goButtonOk->AddLayoutRect();
    rect.SetSize({goButtonShop->AddLayoutRect().Size().x * (noCoins ? 2.0f : 1.0f), rect.Size().y});
    goButtonOk->SetActive(true);
}

void NotEnoughMoney::Show() {
    MenuWindow::Show();
    shouldOpenShop = isHiding = false;
    AudioManager::PlayClickSound();
    if (mainCanvas) mainCanvas->receivesPointerEvents = true;
    if (!animator) return;
    animator->ResetTrigger("hide");
    animator->SetTrigger("show");
}

void NotEnoughMoney::Hide() {
    MenuWindow::Hide();
    if (mainCanvas) mainCanvas->receivesPointerEvents = false;
}

void NotEnoughMoney::ButtonClicked(bool toShop) {
    if (isHiding) return;
    isHiding = true;
    shouldOpenShop = toShop;
    AudioManager::PlayClickSound();
    if (animator) {
        animator->SetTrigger("hide");
    } else {
        HideEvent();
    }
}

void NotEnoughMoney::HideEvent() {
    Hide();
    MainMenuHost* menu = shouldOpenShop ? MainMenuHost::Instance() : nullptr;
    if (menu) menu->ShowShop(noCoins ? 1 : 0);
}

}  // namespace Corvane::KeldarFootball
