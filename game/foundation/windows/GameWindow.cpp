#include "game/foundation/windows/GameWindow.h"

#include "engine/scene/Camera.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<GameWindowChildButton> kGameWindowChildButton;
const ComponentRegistration<GameWindow> kGameWindow;
const ComponentRegistration<MenuWindow> kMenuWindow;
const ComponentRegistration<InputBlocker> kInputBlocker;
const ComponentRegistration<BgClick> kBgClick;
}  // namespace

void GameWindow::Describe(Type<GameWindow>& type) {
    type.Field("canvas", &GameWindow::mainCanvas).MarkOptional();
    type.Fields<&GameWindow::subCanvases, &GameWindow::children>();
    type.Field("bgImage", &GameWindow::bgImage).MarkOptional();
    type.Fields<&GameWindow::bgSprite, &GameWindow::bgSpriteIsTiled>();
    type.Action("Show", &GameWindow::Show);
    type.Action("Hide", &GameWindow::Hide);
}

void GameWindow::OnStart() {
    if (!isPreSetupDone) PreSetup();
}

void GameWindow::PreSetup() {
    if (mainCanvas && mainCanvas->space == CanvasSpace::Camera && !mainCanvas->camera)
        mainCanvas->camera = Camera::Main(GetWorld());
    isPreSetupDone = true;
}

void GameWindow::Show() {
    for (const Ref<GameWindowChild>& child : children) {
        if (child) child->SetEnabled(true);
    }
    if (mainCanvas) mainCanvas->SetEnabled(true);
    for (const Ref<Canvas>& canvas : subCanvases) {
        if (canvas) canvas->SetEnabled(true);
    }
    if (!bgImage) return;
    bgImage->SetEnabled(true);
    if (!bgSprite.IsSet()) return;
    SetBgSprite(bgSprite);
    if (bgSpriteIsTiled) bgImage->fill = ImageFill::Tiled;
}

void GameWindow::Hide() {
    if (mainCanvas) mainCanvas->SetEnabled(false);
    for (const Ref<GameWindowChild>& child : children) {
        if (child) child->SetEnabled(false);
    }
    for (const Ref<Canvas>& canvas : subCanvases) {
        if (canvas) canvas->SetEnabled(false);
    }
}

void GameWindow::SetBgSprite(const Asset<Picture>& sprite) {
    if (bgImage) bgImage->SetSprite(sprite);
}

// ---- Windows with an animation ----

void MenuWindow::Describe(Type<MenuWindow>& type) {
    type.Base<GameWindow>();
    type.Action("Open", &MenuWindow::Open);
    type.Action("Close", &MenuWindow::Close);
    type.Action("BackClicked", &MenuWindow::BackClicked);
    type.Action("AnimationFinished", &MenuWindow::AnimationFinished);
    type.RequireActions({"AnimationFinished"});
}

void MenuWindow::OnCreate() {
    animator = GetObject().Get<Animator>();
    isClosed = animator && animator->GetBool("closed");
}

void MenuWindow::StartAnimation(bool isClosing) {
    if (isClosed == isClosing || isAnimating) return;
    if (!animator) animator = GetObject().Get<Animator>();
    isAnimating = true;
    if (animator) {
        animator->SetBool("closed", isClosing);
    } else {
        AnimationFinished(isClosing ? MenuWindowAnimationType::Close : MenuWindowAnimationType::Open);
    }
}

void MenuWindow::AnimationFinished(MenuWindowAnimationType type) {
    isAnimating = false;
    isClosed = type == MenuWindowAnimationType::Close;
}

void MenuWindow::BackClicked() {
    if (MainMenuHost* menu = MainMenuHost::Instance()) menu->BackClicked(false);
}

void InputBlocker::Describe(Type<InputBlocker>& type) { type.Field("window", &InputBlocker::relatedWindow); }
void InputBlocker::OnPointerClick(const PointerEvent&) {
    if (!relatedWindow->Closed()) relatedWindow->Close();
}

}  // namespace Corvane::KeldarFootball
