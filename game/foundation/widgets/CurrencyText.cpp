#include "game/foundation/widgets/CurrencyText.h"

#include "engine/base/Format.h"
#include "game/foundation/app/GameInfo.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<CurrencyText> kCurrencyText;
}  // namespace

void CurrencyText::Describe(Type<CurrencyText>& type) {
    type.Field("text", &CurrencyText::coinsText);
    type.Field("change", &CurrencyText::coinsAnimText);
    type.Action("StartLerpEvent", &CurrencyText::StartLerpEvent);
    type.RequireActions({"StartLerpEvent"});
}

void CurrencyText::OnCreate() {
    canvas = GetObject().Get<Canvas>();
    animator = GetObject().Get<Animator>();
    SetState(false);
    coinsAnimText->SetEnabled(false);
}

void CurrencyText::SetState(bool enabled) {
    if (canvas) canvas->SetEnabled(enabled);
}

std::string CurrencyText::ConvertCoinsToText(int value) { return Format("{0:n0}", value); }

void CurrencyText::UpdateCurrencyText(int value) { coinsText->SetContent(ConvertCoinsToText(value)); }

void CurrencyText::UpdateCurrencyAnimText(int value) {
    coinsAnimText->SetEnabled(true);
    coinsAnimText->SetContent((value > 0 ? "+" : "-") + ConvertCoinsToText(std::abs(value)));
    coinsAnimText->color = value > 0 ? kGainColor : kLossColor;
}

void CurrencyText::ShowEarnings() {
    const int coinsToAdd = std::exchange(GameInfo::Instance().coinsToAdd, 0);
    UpdateCurrency(coinsToAdd);
    UpdateCurrencyAnim(coinsToAdd);
}

void CurrencyText::UpdateCurrency(int coinsToAdd) {
    isAnimating = false;
    UpdateCurrencyText(Currency::Instance().Coins() - coinsToAdd);
}

void CurrencyText::UpdateCurrencyAnim(int value) {
    if (value == 0) return;
    newCoins = Currency::Instance().Coins();
    oldCoins = newCoins - value;
    UpdateCurrencyText(oldCoins);
    UpdateCurrencyAnimText(value);
    isAnimating = false;
    timer = 0;
    if (animator) animator->SetTrigger(value > 0 ? "plus" : "minus");
}

void CurrencyText::StartLerpEvent() {
    isAnimating = true;
    timer = 0;
}

void CurrencyText::Update() {
    if (!isAnimating) return;
    timer = std::min(timer + DeltaTime() * kCountSpeed, 1.0f);
    UpdateCurrencyText(int(std::nearbyint(std::lerp(double(oldCoins), double(newCoins), double(timer)))));
    isAnimating = timer < 1;
}

}  // namespace Corvane::KeldarFootball
