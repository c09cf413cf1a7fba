#pragma once

#include "game/foundation/widgets/CurrencyText.h"
#include "game/menu/app/MenuScreen.h"
#include "game/menu/home/MainMenuButtonsAnimation.h"

namespace Corvane::KeldarFootball {

/// The home screen, with a large button for each screen. Has its own header with the game's title and coins.
class MainMenuButtonsWindow : public MenuScreen {
public:
    static void Describe(Type<MainMenuButtonsWindow>& type);

    void SetupMode() override;
    void Show() override;
    void Hide() override;
    void UpdateBadges() override;

private:
    Ref<MainMenuButtonsAnimation> menuAnimation;
    Ref<CurrencyText> coins;
};

}  // namespace Corvane::KeldarFootball
