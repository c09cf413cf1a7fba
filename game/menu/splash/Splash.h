#pragma once

#include "game/foundation/windows/ConfirmWindow.h"
#include "game/menu/app/MenuCover.h"
#include "game/menu/app/MenuIndicator.h"

namespace Corvane::KeldarFootball {

/// The first scene: gets the player's data ready, asks for his consent once, and waits for a tap. That leads into the
/// first level until it is won, and into the menu afterwards, over which it stays for a moment.
class Splash : public Component, public IConfirmWindowClient, public MenuCover {
public:
    static void Describe(Type<Splash>& type);

    void DialogConfirm(ConfirmWindowContext) override {}
    void DialogHideCallback(ConfirmWindowContext context) override;

    void OnCreate() override;
    void OnStart() override;
    void Update() override;
    void Uncover() override { GetObject().Destroy(); }

private:
    Routine Start();
    void AskForConsent();
    Routine LoadScene();
    bool CanCoverMenu() const;
    void CoverMenu();

    Ref<MenuIndicator> loadingAnim;
    Ref<Canvas> tapCanvas;
    Ref<ConfirmWindow> noticeWindow;
    Ref<Object> man;
    Ref<Camera> camera;
    Ref<Image> still;                 ///< of what the camera sees, once it has gone
    Asset<Template> homeStage;        ///< of the pictures that he sees next
    std::shared_ptr<SceneLoad> menu;  ///< on its way already, for a player whom a tap leads there
    bool isBusy = false;              ///< with the stage: one thing after another, so that no frame becomes long
    bool isLoading = true;            ///< a tap does nothing yet, or no more
    bool noticeShown = false;         ///< he has not answered
    bool isCover = false;             ///< it lies over the menu
};

}  // namespace Corvane::KeldarFootball
