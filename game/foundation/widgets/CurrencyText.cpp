#include "game/foundation/widgets/CurrencyText.h"

#include "game/foundation/app/GameInfo.h"
#include "game/foundation/texts/FormatNumber.h"
#include "game/foundation/texts/Loc.h"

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

void CurrencyText::OnEnable() { Loc::LanguageChanged.Subscribe<&CurrencyText::LanguageChanged>(this); }
void CurrencyText::OnDisable() { Loc::LanguageChanged.Unsubscribe<&CurrencyText::LanguageChanged>(this); }

void CurrencyText::SetState(bool enabled) {
    if (canvas) canvas->SetEnabled(enabled);
}

void CurrencyText::UpdateCurrencyText(int coinCount) {
    displayedCoins = coinCount;
    coinsText->SetContent(FormatNumber(coinCount));
}

void CurrencyText::UpdateCurrencyAnimText(int change) {
    coinsAnimText->SetEnabled(true);
    coinsAnimText->SetContent((change > 0 ? "+" : "-") + FormatNumber(std::abs(change)));
    coinsAnimText->color = change > 0 ? kGainColor : kLossColor;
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

void CurrencyText::UpdateCurrencyAnim(int change) {
    if (change == 0) return;
    newCoins = Currency::Instance().Coins();
    oldCoins = newCoins - change;
    UpdateCurrencyText(oldCoins);
    UpdateCurrencyAnimText(change);
    isAnimating = false;
    timer = 0;
    if (animator) animator->SetTrigger(change > 0 ? "plus" : "minus");
}

void CurrencyText::StartLerpEvent() {
    isAnimating = true;
    timer = 0;
}

void CurrencyText::Update() {
    if (!isAnimating) return;
    timer = std::min(timer + DeltaTime() * kCountAnimationSpeed, 1.0f);
    UpdateCurrencyText(int(std::nearbyint(std::lerp(double(oldCoins), double(newCoins), double(timer)))));
    isAnimating = timer < 1;
}

}  // namespace Corvane::KeldarFootball
