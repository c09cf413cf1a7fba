#include "game/foundation/widgets/EnergyText.h"

#include "engine/base/Format.h"
#include "game/foundation/widgets/CurrencyText.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<EnergyText> kEnergyText;
constexpr Vec2 kRefillTextSpace{0, 10};
}  // namespace

void EnergyText::Describe(Type<EnergyText>& type) {
    type.Field("text", &EnergyText::energyText);
    type.Field("refillText", &EnergyText::energyRefillText);
    type.Field("change", &EnergyText::energyAnimText);
    type.Field("refill", &EnergyText::energyRefillParent);
    type.Action("StartLerpEvent", &EnergyText::StartLerpEvent);
    type.RequireActions({"StartLerpEvent"});
}

void EnergyText::OnCreate() {
    canvas = GetObject().Get<Canvas>();
    animator = GetObject().Get<Animator>();
    defaultOffsetMax = energyText->GetObject().GetLayoutRect()->OffsetMax();
    energyAnimText->SetEnabled(false);
    energyRefillText->SetEnabled(false);
    energyRefillParent->SetActive(false);
    SetState(false);
}

void EnergyText::SetState(bool enabled) {
    if (canvas) canvas->SetEnabled(enabled);
    GetObject().SetActive(enabled);
}

void EnergyText::DisplayEnergy(int energy) {
    energyText->SetContent(Format("<color=#3BF2FFFF>{0}</color>/{1}", energy, Energy::Instance().EnergyCap()));
}

void EnergyText::UpdateEnergy() {
    oldEnergy = newEnergy = Energy::Instance().EnergyCount();
    DisplayEnergy(newEnergy);
}

void EnergyText::UpdateEnergyAnim(int change) {
    if (change == 0) return;
    newEnergy = Energy::Instance().EnergyCount();
    oldEnergy = newEnergy - change;
    DisplayEnergy(oldEnergy);
    energyAnimText->SetEnabled(true);
    energyAnimText->SetContent(change > 0 ? Format("+{0}", change) : Format("-{0}", -change));
    energyAnimText->color = change > 0 ? CurrencyText::kGainColor : CurrencyText::kLossColor;
    isAnimating = false;
    timer = 0;
    if (animator) animator->SetTrigger(change > 0 ? "plus" : "minus");
}

void EnergyText::StartLerpEvent() {
    isAnimating = true;
    timer = 0;
}

void EnergyText::Update() {
    if (!isAnimating) return;
    timer += DeltaTime() * CurrencyText::kCountAnimationSpeed;
    DisplayEnergy(int(std::nearbyint(Lerp(float(oldEnergy), float(newEnergy), timer))));
    isAnimating = timer < 1;
}

void EnergyText::ShowRefill() {
    int seconds = 0, count = 0;
    if (Energy::Instance().IsRefilling(seconds, count)) UpdateEnergyAnim(count);
    UpdateRefillText(Energy::Instance().IsCapped(), seconds, true);
}

void EnergyText::UpdateRefillText(bool isCapped, int secondsToNextRefill, bool shouldMoveEnergyText) {
    if (isCapped == isRefillShown) {
        isRefillShown = !isCapped;
        energyRefillText->SetEnabled(isRefillShown);
        energyRefillParent->SetActive(isRefillShown);
        LayoutRect& rect = *energyText->GetObject().GetLayoutRect();
        if (shouldMoveEnergyText)
            rect.SetOffsets(rect.OffsetMin(), defaultOffsetMax - (isRefillShown ? kRefillTextSpace : Vec2(0)));
    }
    if (!isCapped)
        energyRefillText->SetContent(Format("{0:D2}:{1:D2}", secondsToNextRefill / 60 % 60, secondsToNextRefill % 60));
}

}  // namespace Corvane::KeldarFootball
