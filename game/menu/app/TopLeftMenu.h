#pragma once

#include "game/foundation/widgets/CurrencyText.h"
#include "game/foundation/widgets/EnergyText.h"
#include "game/foundation/windows/GameWindow.h"
#include "game/menu/app/MenuEntry.h"

namespace Corvane::KeldarFootball {

/// The header above every screen but home: buttons, title, coins and energy. Slides down from above the top edge.
class TopLeftMenu : public MenuWindow {
public:
    static void Describe(Type<TopLeftMenu>& type);

    void ButtonsActive(const HeaderButtons& buttons);
    /// Slides the header in with a title, or out.
    void HeaderActive(bool active, std::string_view text = {});
    void SetTitle(std::string_view text);
    /// Shows or hides the badge on the home button, for news on the home screen.
    void ExclamationPoint(bool active);

    /// Animates the counter by a gained or spent amount.
    void UpdateCurrency(int value) { currencyText->UpdateCurrencyAnim(value); }
    void UpdateEnergy(int value) { energyText->UpdateEnergyAnim(value); }

    // Called by the buttons.
    void HomeButton();
    void SettingsClicked();
    void BackClicked() override;
    void ShopButton(int tab);

    void OnStart() override;
    void Update() override;

private:
    static float GetCurvedValue(float t);
    void Slide(float dt);
    Routine ShowEnergy();

    Ref<Object> strip, homeButton, settingsButton, backButton, pointIndicator;
    Ref<Text> headerText;
    Ref<CurrencyText> currencyText;
    Ref<EnergyText> energyText;
    float animTimer = 0;  ///< 0 hidden to 1 shown
    bool showHeader = false;
};

}  // namespace Corvane::KeldarFootball
