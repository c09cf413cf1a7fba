#include "game/menu/challenges/DivisionUp.h"

#include "game/foundation/sound/Audio.h"
#include "game/menu/challenges/Division.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<DivisionUp> kDivisionUp;

}  // namespace

void DivisionUp::Describe(Type<DivisionUp>& type) {
    type.Base<GameWindow>();
    type.Field("newCycle", &DivisionUp::newCycleObj);
    type.Field("promotion", &DivisionUp::divisionObj);
    type.Field("emblem", &DivisionUp::divisionSprite);
    type.Field("name", &DivisionUp::divisionName);
    type.Field("double", &DivisionUp::doubleRewards);
    type.Action("TriggerHide", &DivisionUp::TriggerHide);
    type.Action("EventArrowSound", &DivisionUp::EventArrowSound);
    type.Action("EventParticles", &DivisionUp::EventParticles);
    type.Action("EventSpriteSwap", &DivisionUp::EventSpriteSwap);
    type.Action("ShowEventOut", &DivisionUp::ShowEventOut);
    type.Action("HideEventOut", &DivisionUp::HideEventOut);
    type.RequireActions({"EventSpriteSwap", "ShowEventOut", "HideEventOut"});
}

void DivisionUp::Open(std::optional<int> oldDivision, bool hasDoubleRewards) {
    newCycleObj->SetActive(!oldDivision);
    divisionObj->SetActive(oldDivision.has_value());
    doubleRewards->Show(hasDoubleRewards);
    if (oldDivision) {
        newDivision = *oldDivision + 1;
        divisionName->SetContent(DivisionName(*oldDivision));
        divisionSprite->SetSprite(DivisionEmblem(*oldDivision));
        newDivisionSprite = DivisionEmblem(newDivision);
        newDivisionSprite.StartLoading();
    }
    isUp = true;
    isWaitingForTap = false;
    Show();
    animator->SetTrigger(oldDivision ? "show" : "showCycle");
}

void DivisionUp::TriggerHide() {
    if (!std::exchange(isWaitingForTap, false)) return;
    isUp = false;
    AudioManager::PlayClickSound();
    animator->SetTrigger("hide");
}

// ---- Called by the animation ----

void DivisionUp::EventArrowSound() { AudioManager::Play(SoundType::LevelUpShield); }
void DivisionUp::EventParticles() { AudioManager::Play(SoundType::LevelUpArrows); }
void DivisionUp::EventSpriteSwap() {
    divisionSprite->SetSprite(newDivisionSprite);
    divisionName->SetContent(DivisionName(newDivision));
}

}  // namespace Corvane::KeldarFootball
