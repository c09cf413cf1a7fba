#include "game/menu/shop/ShopConfirmWindow.h"

#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/FormatNumber.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<ShopConfirmWindow> kShopConfirmWindow;
}

void ShopConfirmWindow::Describe(Type<ShopConfirmWindow>& type) {
    type.Base<GameWindow>();
    type.Fields<&ShopConfirmWindow::animator, &ShopConfirmWindow::title, &ShopConfirmWindow::subtitle,
                &ShopConfirmWindow::price, &ShopConfirmWindow::background>();
    type.Field("picture", &ShopConfirmWindow::logo);
    type.Action("ButtonClicked", &ShopConfirmWindow::ButtonClicked);
    type.Action("ShowEvent", &ShopConfirmWindow::ShowEvent);
    type.Action("HideEvent", &ShopConfirmWindow::HideEvent);
    type.RequireActions({"ShowEvent", "HideEvent"});
}

void ShopConfirmWindow::SetupConfirm(CosmeticProduct& newProduct) {
    constexpr float kKitSize = 350, kEnergySize = 500;
    const CosmeticDefinition& item = newProduct.Def();
    product = &newProduct;
    isConfirmed = false;
    title->SetContent(TitleOf(item));
    subtitle->SetContent(item.IsKit() ? Loc::Get("alternative_kit") : "");
    price->SetContent(FormatNumber(item.price));
    background->SetSprite(item.bgSprite);
    logo->SetSprite(PictureOf(item));
    logo->GetObject().GetLayoutRect()->SetSize(Vec2(item.IsKit() ? kKitSize : kEnergySize));
    Show();
    animator->SetTrigger("show");
    isAnimating = isUp = true;
}

void ShopConfirmWindow::ButtonClicked(bool purchase) {
    if (isAnimating || !isUp) return;
    AudioManager::PlayClickSound();
    isConfirmed = purchase;
    animator->SetTrigger("hide");
    isAnimating = true;
}

void ShopConfirmWindow::HideEvent() {
    isAnimating = isUp = false;
    Hide();
    if (isConfirmed && product) Confirmed.Raise(*product);
}

}  // namespace Corvane::KeldarFootball
