#pragma once

#include "game/foundation/windows/ConfirmWindow.h"
#include "game/menu/app/LoadingIndicator.h"
#include "game/menu/app/MenuCover.h"

namespace Corvane::KeldarFootball {

/// The splash screen, which is the first scene. Loads the player's data, asks for consent once, and waits for a tap.
/// Then opens the menu or, for new players, the first level.
class Splash : public Component, public IConfirmWindowClient, public MenuCover {
public:
    static void Describe(Type<Splash>& type);

    void DialogConfirm(ConfirmWindowContext) override {}
    void DialogHideCallback(ConfirmWindowContext context) override;

    void OnCreate() override;
    void OnStart() override;
    void Update() override;
    void RevealMenu() override { GetObject().Destroy(); }

private:
    Routine Initialize();
    void AskForConsent();
    Routine LoadScene();
    bool CanCoverMenu() const;
    void CoverMenu();

    Ref<LoadingIndicator> loadingAnim;
    Ref<Canvas> tapCanvas;
    Ref<ConfirmWindow> noticeWindow;
    Ref<Object> footballer;
    Ref<Camera> camera;
    Ref<Image> frozenFrame;                    ///< the camera's last image, which is shown after this scene is unloaded
    Asset<Template> menuImagesTemplate;        ///< the stage that renders the images of the home screen
    std::shared_ptr<SceneLoad> menuSceneLoad;  ///< loaded in advance if the training is complete
    bool isPreparingMenuImages = false;  ///< the stage is being set up; loading waits for this, to avoid long frames
    bool isLoading = true;               ///< taps are ignored while this is true
    bool isWaitingForConsent = false;
    bool isCoveringMenu = false;
};

}  // namespace Corvane::KeldarFootball
