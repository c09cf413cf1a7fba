#include "game/menu/settings/Settings.h"

#include "engine/base/Format.h"
#include "engine/device/Input.h"
#include "engine/device/PlatformServices.h"
#include "engine/device/Preferences.h"
#include "game/foundation/basics/Core.h"
#include "game/foundation/basics/Settings.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball::UI {

namespace {
const ComponentRegistration<Settings> kSettings;
}

void Settings::Describe(Type<Settings>& type) {
    type.Base<MenuScreen>();
    type.Field("language", &Settings::languageText);
    type.Field("sounds", &Settings::soundsText);
    type.Field("music", &Settings::musicText);
    type.Field("controls", &Settings::swipeText);
    type.Field("version", &Settings::versionText);
    type.Field("privacy", &Settings::privacyButton);
    type.Field("toast", &Settings::bublinka);
    type.Fields<&Settings::offColor>();
    type.Action("ToggleSound", &Settings::ToggleSound);
    type.Action("ToggleMusic", &Settings::ToggleMusic);
    type.Action("ToggleSwipe", &Settings::ToggleSwipe);
    type.Action("PrevLang", &Settings::PrevLang);
    type.Action("NextLang", &Settings::NextLang);
    type.Action("PrivacyPolicyClicked", &Settings::PrivacyPolicyClicked);
}

// ---- Display ----

void Settings::UpdateTexts() {
    languageText->SetContent(Loc::Get("lang_" + Loc::CurrentLanguageLabel(), Loc::Get("lang_en")));
    UpdateSwitch(*soundsText, StoredSettings::Sounds());
    UpdateSwitch(*musicText, StoredSettings::Music());
    swipeText->SetContent(Loc::Get(StoredSettings::Swipe() ? "settings_controls_swipe" : "settings_controls_buttons"));
    versionText->SetContent(Format("{0} {1}", Loc::Get("label_version"), KeldarFootball::Settings::Get().version));
}

void Settings::UpdateSwitch(Text& text, bool isOn) const {
    text.SetContent(Loc::Get(isOn ? "label_on" : "label_off"));
    text.color = isOn ? Color() : offColor;
    text.GetObject().GetInParents<Panel>()->SetStyleName(isOn ? "button green" : "button blue");
}

void Settings::Show() {
    MenuScreen::Show();
    CancelOpeningPrivacyPolicy();
    GetWorld().GetService<Preferences>().SetInt(Core::SettingsSwipeNotifyKey, 0);
}

void Settings::Hide() {
    MenuScreen::Hide();
    CancelOpeningPrivacyPolicy();
}

// ---- Switches ----

void Settings::ToggleSound() {
    AudioManager::ToggleSoundSetting();
    UpdateTexts();
}

void Settings::ToggleMusic() {
    const bool isOn = !StoredSettings::Music();
    StoredSettings::ToggleMusic(isOn);
    isOn ? Menu().Music().FadeIn() : Menu().Music().FadeOut();
    AudioManager::PlayClickSound();
    UpdateTexts();
}

void Settings::ToggleSwipe() {
    StoredSettings::ToggleSwipe(!StoredSettings::Swipe());
    AudioManager::PlayClickSound();
    UpdateTexts();
}

void Settings::ChangeLanguage(int step) {
    const auto& languages = Loc::Localizations();
    const int count = int(languages.size());
    if (count < 2) return;
    const auto current = std::ranges::find(languages, Loc::CurrentLanguageLabel(), &Localization::languageLabel);
    const int index = current != languages.end() ? int(current - languages.begin()) : step > 0 ? -1 : 0;
    Loc::ChangeLanguage(languages[size_t((index + step + count) % count)].languageLabel, true);
    AudioManager::PlayClickSound();
    Menu().ChangeHeader(Loc::Get(Entry()->titleKey));
}

// ---- Privacy policy ----

void Settings::PrivacyPolicyClicked() {
    AudioManager::PlayClickSound();
    StartRoutine(OpenPrivacyPolicy());
}

Routine Settings::OpenPrivacyPolicy() {
    using Answer = Reachability::Result;
    privacyButton->SetInteractable(false);
    const auto answer = std::make_shared<std::optional<Answer>>();
    GetWorld().GetService<PlatformServices>().reachability->Check([answer](Answer given) { *answer = given; });
    co_await Until([&] { return answer->has_value(); });
    privacyButton->SetInteractable(true);
    if (**answer == Answer::Connected) {
        privacyButton->OpenDataPrivacyUrl();
    } else {
        bublinka->ShowBublinka(5, PratciseBubbleDirection::BottomLeft);
    }
}

void Settings::CancelOpeningPrivacyPolicy() {
    StopAllRoutines();
    privacyButton->SetInteractable(true);
    bublinka->HideBublinka(true);
}

void Settings::Update() {
    if (IsHidden()) return;
    if (std::ranges::count(GetWorld().GetService<Input>().Touches(), TouchPhase::Began, &Touch::phase)) {
        bublinka->HideBublinka(false);
    }
    bublinka->UpdateBublinka();
}

}  // namespace Corvane::KeldarFootball::UI
