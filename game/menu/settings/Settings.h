#pragma once

#include "game/foundation/windows/Bublinka.h"
#include "game/menu/app/MenuScreen.h"
#include "game/menu/settings/DataPrivacyButton.h"

namespace Corvane::KeldarFootball::UI {

/// The settings screen, with sounds, music, controls, language, version and privacy policy.
class Settings : public MenuScreen {
public:
    static void Describe(Type<Settings>& type);

    // Called by the buttons.
    void ToggleSound();
    void ToggleMusic();
    void ToggleSwipe();
    void PrevLang() { ChangeLanguage(-1); }
    void NextLang() { ChangeLanguage(1); }
    void PrivacyPolicyClicked();

    void UpdateTexts() override;
    void Show() override;
    void Hide() override;
    void Update() override;

private:
    void ChangeLanguage(int step);
    void UpdateSwitch(Text& text, bool isOn) const;
    Routine OpenPrivacyPolicy();
    /// Cancels the connection check, and hides the message about a missing connection.
    void CancelOpeningPrivacyPolicy();

    Ref<Text> languageText, soundsText, musicText, swipeText, versionText;
    Ref<DataPrivacyButton> privacyButton;
    Ref<Bublinka> bublinka;
    Color offColor = Color::FromHex(0x7a9bff);
};

}  // namespace Corvane::KeldarFootball::UI
