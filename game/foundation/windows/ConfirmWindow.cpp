#include "game/foundation/windows/ConfirmWindow.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "game/foundation/basics/Core.h"
#include "game/foundation/basics/Settings.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/FormatNumber.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<ConfirmWindow> kConfirmWindow;
constexpr std::string_view kAppName = "Keldar Football";

using Context = ConfirmWindowContext;

/// The localization keys for a question and its buttons. An empty key leaves the existing text unchanged.
struct Question {
    Context context;
    std::string_view title, description, yes, no, middle;
    bool losesProgress = false;  ///< whether the player loses progress by confirming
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

/// Sets the style of a button. `look` is the name of a button style, such as "button green".
void SetButtonLook(const Object* button, std::string_view look) {
    if (button) button->Get<Panel>()->SetStyleName(std::string(look));
}

/// Shows the localized text for a key.
void SetLocalizedText(Text* text, std::string_view key) {
    if (text && !key.empty()) text->SetContent(Loc::Get(key));
}
void SetText(Text* text, const std::string& content) {
    if (text) text->SetContent(content);
}
void SetObjectActive(Object* object, bool on) {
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
    type.RequireActions({"ShowFinished", "HideFinished"});
}

void ConfirmWindow::Setup(IConfirmWindowClient* newClient, ConfirmWindowContext newContext, std::string titleSuffix) {
    const Request next{newClient, newContext, std::move(titleSuffix)};
    IsClosing() ? pendingRequests.push_back(next) : ShowRequest(next);
}

void ConfirmWindow::ShowRequest(const Request& request) {
    client = request.client;
    context = request.context;
    const bool isNotice = context == Context::DecryptionApology || context == Context::SaveGameFail;
    const bool hasChoice = !isNotice && context != Context::Controls;
    SetObjectActive(middleButton, isNotice);
    SetObjectActive(yesButton, hasChoice);
    SetObjectActive(noButton, hasChoice);
    SetObjectActive(controlsObj, context == Context::Controls);
    buttonText->GetObject().SetActive(context == Context::GDPRConsent);
    SetTexts(request.titleSuffix);
    const auto question = std::ranges::find(kQuestions, context, &Question::context);
    const bool losesProgress = question != std::end(kQuestions) && question->losesProgress;
    SetButtonLook(yesButton, losesProgress ? "button red" : "button green");
    SetButtonLook(noButton, losesProgress ? "button green" : "button blue");

    isAnimating = isUp = true;
    animator->ResetTrigger("hide");
    animator->SetTrigger("show");
    AudioManager::PlayClickSound();
}

void ConfirmWindow::SetTexts(const std::string& titleSuffix) {
    descText->SetEnabled(context != Context::Controls);
    descText2->SetEnabled(context == Context::GDPRConsent);
    if (context == Context::GDPRConsent) {
        // The consent text mentions the Continue button by its label, which is displayed in upper case.
        const std::string continueLabel = ToUpper(Loc::Get("gdpr_consent_continue"), Loc::CurrentLanguageLabel());
        SetLocalizedText(title, "label_notice");
        SetText(descText, Format(Loc::Get("gdpr_consent_1"), kAppName));
        SetText(descText2, Format(Loc::Get("gdpr_consent_2_playpass"), continueLabel));
        SetText(buttonText, Format("{0}.", Loc::Get("gdpr_consent_privacy_policy")));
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
    if (!titleSuffix.empty()) SetText(title, Format("{0} {1}", Loc::Get(question.title), titleSuffix));
    SetLocalizedText(descText, question.description);
    if (context == Context::DecryptionApology) {
        constexpr int kCoins = Core::DecryptionErrorApologyAmount;
        SetText(descText, Format(Loc::GetPlural(question.description, kCoins), FormatNumber(kCoins)));
    }
    SetLocalizedText(yesButtonText, question.yes);
    SetLocalizedText(noButtonText, question.no);
    SetLocalizedText(middleButtonText, question.middle);
}

void ConfirmWindow::NotifyClient(void (IConfirmWindowClient::*callback)(ConfirmWindowContext)) {
    if (client) (client.Get()->*callback)(context);
}

void ConfirmWindow::CloseWithAnswer(void (IConfirmWindowClient::*callback)(ConfirmWindowContext)) {
    isAnimating = true;  // set first, because the client may ask another question
    isUp = false;
    if (callback) NotifyClient(callback);
    animator->SetTrigger("hide");
    AudioManager::PlayClickSound();
}

void ConfirmWindow::Confirm() {
    if (IsAcceptingInput()) CloseWithAnswer(&IConfirmWindowClient::DialogConfirm);
}

void ConfirmWindow::ConfirmControls(bool useSwipe) {
    if (!IsAcceptingInput()) return;
    CloseWithAnswer(&IConfirmWindowClient::DialogConfirm);
    StoredSettings::ToggleSwipe(useSwipe);
}

void ConfirmWindow::Cancel(bool shouldNotifyClient) {
    if (IsAcceptingInput()) CloseWithAnswer(shouldNotifyClient ? &IConfirmWindowClient::DialogCancel : nullptr);
}

void ConfirmWindow::ShowFinished() {
    if (isUp) isAnimating = false;
}

void ConfirmWindow::HideFinished() {
    if (!IsClosing()) return;
    const Ref<IConfirmWindowClient> closedClient = std::exchange(client, nullptr);
    Hide();
    if (closedClient) closedClient->DialogHideCallback(context);
    isAnimating = false;
    while (!pendingRequests.empty() && !isUp) {
        const Request next = pendingRequests.front();
        pendingRequests.pop_front();
        if (!next.client) continue;  // the client no longer exists
        Show();
        ShowRequest(next);
    }
}

void ConfirmWindow::OnEnable() {
    // If the window was disabled during its closing animation, finish closing it now. If it should be open, play the
    // opening animation again.
    HideFinished();
    if (!isUp) return;
    isAnimating = true;
    animator->SetTrigger("show");
}

void ConfirmWindow::OpenUrl() { GetWorld().GetService<Device>().OpenUrl(Settings::Get().privacyPolicyUrl); }

}  // namespace Corvane::KeldarFootball
