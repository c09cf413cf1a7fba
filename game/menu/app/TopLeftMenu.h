#pragma once

#include "game/foundation/widgets/CurrencyText.h"
#include "game/foundation/widgets/EnergyText.h"
#include "game/foundation/windows/GameWindow.h"
#include "game/menu/app/MenuEntry.h"

namespace Corvane::KeldarFootball {

/// The menu's header, with buttons, a title and coins. Slides in from the top edge. Hidden on the home screen
/// and during announcements.
class TopLeftMenu : public MenuWindow {
public:
    static void Describe(Type<TopLeftMenu>& type);

    void ButtonsActive(const HeaderButtons& buttons);
    /// If `active` is true, slides the header in with `text` as its title. Otherwise, slides it out.
    void HeaderActive(bool active, std::string_view text = {});
    void SetTitle(std::string_view text);
    /// Shows or hides the badge on the Home button, which indicates new achievements, trophies or quests.
    void ExclamationPoint(bool active);

    /// Animates the coin counter after `value` coins have been added or, if negative, spent.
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
    void UpdateSlide(float dt);

    Ref<Object> headerBar, homeButton, settingsButton, backButton, shopButton, pointIndicator;
    Ref<Text> headerText;
    Ref<CurrencyText> currencyText;
    Ref<EnergyText> energyText;  ///< stays hidden, because no match or level costs energy
    float slideProgress = 0;     ///< 0 hidden, 1 fully visible
    bool isHeaderShown = false;
};

}  // namespace Corvane::KeldarFootball
