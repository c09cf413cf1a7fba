#include "game/foundation/windows/HelpWindow.h"

#include "game/foundation/sound/Audio.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<HelpWindow> kHelpWindow;
}  // namespace

void HelpWindow::Describe(Type<HelpWindow>& type) {
    type.Base<GameWindow>();
    type.Fields<&HelpWindow::animator>();
    type.Field("texts", &HelpWindow::confirmTexts);
    type.Field("images", &HelpWindow::confirmImages);
    type.Fields<&HelpWindow::seasonGroup, &HelpWindow::userProfileGroup>();
    type.Action("Cancel", &HelpWindow::Cancel);
    type.Action("HideFinished", &HelpWindow::HideFinished);
    type.RequireActions({"HideFinished"});
}

void HelpWindow::OnStart() { ChangeHelpColors(Color::FromHex(0x83fff4)); }

void HelpWindow::ChangeHelpColors(Color color) {
    for (const Ref<Text>& text : confirmTexts) text->color = color.WithAlpha(text->color.a);
    for (const Ref<Image>& image : confirmImages) image->color = color.WithAlpha(image->color.a);
}

void HelpWindow::Setup(HelpWindowContext context) {
    if (context == HelpWindowContext::Season) {
        seasonGroup->SetEnabled(true);
    } else if (context != HelpWindowContext::Unknown) {
        userProfileGroup->SetEnabled(true);
    }
    animator->ResetTrigger("hide");  // still set if the dialog was closed while it was opening
    animator->SetTrigger("show");
    isUp = true;
    AudioManager::PlayClickSound();
}

void HelpWindow::Cancel() {
    if (!isUp) return;
    animator->SetTrigger("hide");
    isUp = false;
    AudioManager::PlayClickSound();
}

void HelpWindow::HideFinished() {
    seasonGroup->SetEnabled(false);
    userProfileGroup->SetEnabled(false);
    Hide();
}

}  // namespace Corvane::KeldarFootball
