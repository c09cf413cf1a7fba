#include "game/menu/quests/DailyQuestsConfirmWindow.h"

#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<DailyQuestsConfirmWindow> kDailyQuestsConfirmWindow;
}

void DailyQuestsConfirmWindow::Describe(Type<DailyQuestsConfirmWindow>& type) {
    type.Base<GameWindow>();
    type.Fields<&DailyQuestsConfirmWindow::animator, &DailyQuestsConfirmWindow::title>();
    type.Field("picture", &DailyQuestsConfirmWindow::logo);
    type.Fields<&DailyQuestsConfirmWindow::confetti>();
    type.Action("ButtonClicked", &DailyQuestsConfirmWindow::ButtonClicked);
    type.Action("ShowEvent", &DailyQuestsConfirmWindow::ShowEvent);
    type.Action("HideEvent", &DailyQuestsConfirmWindow::HideEvent);
    type.RequireActions({"ShowEvent", "HideEvent"});
}

void DailyQuestsConfirmWindow::SetupConfirm(const CosmeticDefinition& kit) {
    title->SetContent(Loc::TranslateName(kit.Name()));
    logo->SetSprite(Asset<Picture>(kit.kit.refRenderSprite.Address()));
    Show();
    confetti->SetActive(true);
    animator->SetTrigger("show");
    isAnimating = isUp = true;
}

void DailyQuestsConfirmWindow::ButtonClicked() {
    if (isAnimating || !isUp) return;
    AudioManager::PlayClickSound();
    animator->SetTrigger("hide");
    isAnimating = true;
}

void DailyQuestsConfirmWindow::HideEvent() {
    isAnimating = isUp = false;
    confetti->SetActive(false);
    Hide();
}

}  // namespace Corvane::KeldarFootball
