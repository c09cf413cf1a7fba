#include "game/foundation/windows/ConfirmWindow.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "game/foundation/basics/Core.h"
#include "game/foundation/basics/Settings.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<ConfirmWindow> kConfirmWindow;
constexpr std::string_view kAppName = "Keldar Football";

using Context = ConfirmWindowContext;

/// The texts of a question. An empty key leaves the text unchanged.
struct Question {
    Context context;
    std::string_view title, description, yes, no, middle;
    bool loses = false;  ///< the player loses progress by confirming
};
constexpr Question kQuestions[] = {
    {Context::Unknown, "", "", "label_yes", "label_no", ""},
    {Context::Season, "season_quit", "season_quit_confirm", "label_yes", "label_no", "", true},
    {Context::Tournament, "tournament_quit", "tournament_quit_confirm", "label_yes", "label_no", "", true},
    {Context::QuitGame, "quit_title", "quit_confirm", "label_yes", "label_no", ""},
    {Context::CupTeam, "label_restart", "copa_restart_desc", "label_continue", "label_back", "", true},
    {Context::Customization, "label_default", "customization_default_desc", "label_yes", "label_no", "", true},
    {Context::DecryptionApology, "label_notice", "apology_giveaway", "", "", "label_continue"},
    {Context::SaveGameFail, "savefail_title", "savefail_desc", "", "", "pratcise_retry"},
    {Context::CareerVersion, "career_version_update", "career_version_restart", "label_continue", "label_startnew", ""},
};

/// Sets a button's look: gold for the most likely choice, red for one that loses something.
void DressButton(const Object* button, Text* label, std::string_view look) {
    if (!button || !label) return;
    button->Get<Panel>()->SetLook(std::string(look));
    label->SetLook(look == "button gold" ? "button ink" : "button");
}

/// Shows the text for a key.
void SetLocalizedText(Text* text, std::string_view key) {
    if (text && !key.empty()) text->SetContent(Loc::Get(key));
}
void Write(Text* text, const std::string& words) {
    if (text) text->SetContent(words);
}
void Switch(Object* object, bool on) {
    if (object) object->SetActive(on);
}

}  // namespace

void ConfirmWindow::Describe(Type<ConfirmWindow>& type) {
    type.Base<GameWindow>();
    type.Fields<&ConfirmWindow::animator, &ConfirmWindow::title>();
    type.Field("description", &ConfirmWindow::descText);
    type.Field("description2", &ConfirmWindow::descText2);
    type.Field("yesText", &ConfirmWindow::yesButtonText);
    type.Field("noText", &ConfirmWindow::noButtonText);
    type.Field("middleText", &ConfirmWindow::middleButtonText);
    type.Field("linkText", &ConfirmWindow::buttonText);
    type.Fields<&ConfirmWindow::controlsText, &ConfirmWindow::controlsSwipeText, &ConfirmWindow::controlsButtonsText>();
    type.Field("yes", &ConfirmWindow::yesButton);
    type.Field("no", &ConfirmWindow::noButton);
    type.Field("middle", &ConfirmWindow::middleButton);
    type.Field("controls", &ConfirmWindow::controlsObj);
    type.Action("Confirm", &ConfirmWindow::Confirm);
    type.Action("ConfirmControls", &ConfirmWindow::ConfirmControls);
    type.Action("Cancel", &ConfirmWindow::Cancel);
    type.Action("OpenUrl", &ConfirmWindow::OpenUrl);
    type.Action("ShowFinished", &ConfirmWindow::ShowFinished);
    type.Action("HideFinished", &ConfirmWindow::HideFinished);
    type.Awaits({"ShowFinished", "HideFinished"});
}

void ConfirmWindow::Setup(IConfirmWindowClient* newClient, ConfirmWindowContext newContext, std::string about) {
    const Waiting next{newClient, newContext, std::move(about)};
    IsClosing() ? waiting.push_back(next) : Ask(next);
}

void ConfirmWindow::Ask(const Waiting& next) {
    client = next.client;
    context = next.context;
    const bool isNotice = context == Context::DecryptionApology || context == Context::SaveGameFail;
    const bool hasChoice = !isNotice && context != Context::Controls;
    Switch(middleButton, isNotice);
    Switch(yesButton, hasChoice);
    Switch(noButton, hasChoice);
    Switch(controlsObj, context == Context::Controls);
    buttonText->GetObject().SetActive(context == Context::GDPRConsent);
    SetTexts(next.about);
    const auto question = std::ranges::find(kQuestions, context, &Question::context);
    const bool loses = question != std::end(kQuestions) && question->loses;
    DressButton(yesButton, yesButtonText, loses ? "button red" : "button gold");
    DressButton(noButton, noButtonText, loses ? "button green" : "button blue");

    isAnimating = isUp = true;
    animator->ResetTrigger("hide");
    animator->SetTrigger("show");
    AudioManager::Click();
}

void ConfirmWindow::SetTexts(const std::string& about) {
    descText->SetEnabled(context != Context::Controls);
    descText2->SetEnabled(context == Context::GDPRConsent);
    if (context == Context::GDPRConsent) {
        // The button's name, spelled as on the button.
        const std::string go = ToUpper(Loc::Get("gdpr_consent_continue"), Loc::CurrentLanguageLabel());
        SetLocalizedText(title, "label_notice");
        Write(descText, Format(Loc::Get("gdpr_consent_1"), kAppName));
        Write(descText2, Format(Loc::Get("gdpr_consent_2_playpass"), go));
        Write(buttonText, Format("{0}.", Loc::Get("gdpr_consent_privacy_policy")));
        SetLocalizedText(noButtonText, "label_no");
        return SetLocalizedText(yesButtonText, "gdpr_consent_continue");
    }
    if (context == Context::Controls) {
        SetLocalizedText(title, "controls_title");
        SetLocalizedText(controlsText, "controls_change");
        SetLocalizedText(controlsSwipeText, "settings_controls_swipe");
        return SetLocalizedText(controlsButtonsText, "settings_controls_buttons");
    }
    const Question& question = *std::ranges::find(kQuestions, context, &Question::context);
    SetLocalizedText(title, question.title);
    if (!about.empty()) Write(title, Format("{0} {1}", Loc::Get(question.title), about));
    SetLocalizedText(descText, question.description);
    if (context == Context::DecryptionApology) {
        const std::string coins = Format("{0:n0}", Core::DecryptionErrorApologyAmount);
        Write(descText, Format(Loc::Get(question.description), coins));
    }
    SetLocalizedText(yesButtonText, question.yes);
    SetLocalizedText(noButtonText, question.no);
    SetLocalizedText(middleButtonText, question.middle);
}

void ConfirmWindow::NotifyClient(void (IConfirmWindowClient::*what)(ConfirmWindowContext)) {
    if (client) (client.Get()->*what)(context);
}

void ConfirmWindow::Answer(void (IConfirmWindowClient::*what)(ConfirmWindowContext)) {
    isAnimating = true;  // first, because the client may ask another question
    isUp = false;
    if (what) NotifyClient(what);
    animator->SetTrigger("hide");
    AudioManager::Click();
}

void ConfirmWindow::Confirm() {
    if (CanAnswer()) Answer(&IConfirmWindowClient::DialogConfirm);
}

void ConfirmWindow::ConfirmControls(bool swipe) {
    if (!CanAnswer()) return;
    Answer(&IConfirmWindowClient::DialogConfirm);
    StoredSettings::ToggleSwipe(swipe);
}

void ConfirmWindow::Cancel(bool button) {
    if (CanAnswer()) Answer(button ? &IConfirmWindowClient::DialogCancel : nullptr);
}

void ConfirmWindow::ShowFinished() {
    if (isUp) isAnimating = false;
}

void ConfirmWindow::HideFinished() {
    if (!IsClosing()) return;
    const Ref<IConfirmWindowClient> told = std::exchange(client, nullptr);
    Hide();
    if (told) told->DialogHideCallback(context);
    isAnimating = false;
    while (!waiting.empty() && !isUp) {
        const Waiting next = waiting.front();
        waiting.pop_front();
        if (!next.client) continue;  // the client no longer exists
        Show();
        Ask(next);
    }
}

void ConfirmWindow::OnEnable() {
    // Disabling the window cut off its animation, which has started again.
    HideFinished();
    if (!isUp) return;
    isAnimating = true;
    animator->SetTrigger("show");
}

void ConfirmWindow::OpenUrl() { GetWorld().Use<Device>().OpenPage(Settings::Get().privacyPolicyUrl); }

}  // namespace Corvane::KeldarFootball
