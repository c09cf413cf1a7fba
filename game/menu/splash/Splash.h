#pragma once

#include "game/foundation/windows/ConfirmWindow.h"
#include "game/menu/app/MenuIndicator.h"

namespace Corvane::KeldarFootball {

/// The first scene: gets the player's data ready, asks for his consent once, and waits for a tap. That leads into the
/// first level until it is won, and into the menu afterwards.
class Splash : public Component, public IConfirmWindowClient {
public:
    static void Describe(Type<Splash>& type);

    void DialogCancel(ConfirmWindowContext) override {}
    void DialogConfirm(ConfirmWindowContext) override {}
    void DialogHideCallback(ConfirmWindowContext context) override;

    void OnCreate() override;
    void OnStart() override;
    void Update() override;

private:
    Routine Start();
    void AskForConsent();
    Routine LoadScene();

    Ref<MenuIndicator> loadingAnim;
    Ref<Canvas> tapCanvas;
    Ref<ConfirmWindow> noticeWindow;
    Ref<Object> man;
    Asset<Template> homeStage;  ///< of the pictures that he sees next
    bool isLoading = true;     ///< a tap does nothing yet, or no more
    bool noticeShown = false;  ///< he has not answered
};

}  // namespace Corvane::KeldarFootball
