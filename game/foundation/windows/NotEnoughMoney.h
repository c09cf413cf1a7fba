#pragma once

#include "game/foundation/windows/GameWindow.h"

namespace Corvane::KeldarFootball {

/// The dialog that appears if the player doesn't have enough coins or energy.
class NotEnoughMoney : public MenuWindow {
public:
    static void Describe(Type<NotEnoughMoney>& type);
    void SetState(bool areCoinsMissing);
    void Show() override;
    void Hide() override;
    void ButtonClicked(bool toShop);
    void HideEvent();
    void OnCreate() override;

private:
    Ref<Text> descText;
    Ref<Image> descImg;
    Asset<Picture> coinsSprite, energySprite;
    Ref<Object> goButtonShop, goButtonOk;
    bool noCoins = true, shouldOpenShop = false;
    bool isHiding = false;
};

}  // namespace Corvane::KeldarFootball
