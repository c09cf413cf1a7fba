#pragma once

#include "game/foundation/windows/GameWindow.h"

namespace Corvane::KeldarFootball {

enum class ConfirmWindowContext {
    Unknown,
    Season,
    Tournament,
    QuitGame,
    CopaTeam,
    LoCTeam,
    EuroTeam,
    Customization,
    GDPRConsent,
    DecryptionApology,
    QatarTeam,
    SaveGameFail,
    CareerVersion,
    Controls,
};

/// Whoever asks a question.
class IConfirmWindowClient {
public:
    virtual ~IConfirmWindowClient() = default;
    virtual void DialogCancel(ConfirmWindowContext context) = 0;
    virtual void DialogConfirm(ConfirmWindowContext context) = 0;
    /// The dialog is gone: hide its window now.
    virtual void DialogHideCallback(ConfirmWindowContext context) = 0;
};

/// The one dialog that asks yes or no. Show it first, then set it up. While it comes or goes, its buttons do nothing.
class ConfirmWindow : public GameWindow {
public:
    static void Describe(Type<ConfirmWindow>& type);

    void Setup(IConfirmWindowClient* client, ConfirmWindowContext context);
    bool IsUp() const { return isUp; }

    // From its buttons.
    void Confirm();
    void ConfirmControls(bool swipe);
    void Cancel(bool button);
    void OpenUrl();
    // From its animation.
    void ShowFinished() { isAnimating = false; }
    void HideFinished();

private:
    void SetTexts();
    void Tell(void (IConfirmWindowClient::*what)(ConfirmWindowContext));

    Ref<Animator> animator;
    Ref<Text> title, descText, descText2, yesButtonText, noButtonText, middleButtonText, buttonText;
    Ref<Text> controlsText, controlsSwipeText, controlsButtonsText;
    Ref<Object> yesButton, noButton, middleButton, controlsObj;

    Ref<IConfirmWindowClient> client;
    ConfirmWindowContext context = ConfirmWindowContext::Unknown;
    bool isAnimating = false, isUp = false;
};

}  // namespace Corvane::KeldarFootball
