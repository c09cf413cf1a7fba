#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Widgets.h"
#include "game/foundation/saves/Currency.h"

namespace Corvane::KeldarFootball {

/// The coin counter. It counts up or down when the balance changes.
class CurrencyText : public Component {
public:
    // The colours that counters use for gains and losses.
    static constexpr Color kGain = Color::FromHex(0x8cc63f), kLoss = Color::FromHex(0xff1d25);
    static constexpr float kCountSpeed = 4;  ///< so a change takes a quarter of a second

    static void Describe(Type<CurrencyText>& type);

    void SetState(bool enabled);
    /// Called when its screen opens. Shows the balance, and counts up what the last match or level has earned.
    void ShowEarnings();
    /// Shows the balance at once, minus coins that are still to be counted up.
    void UpdateCurrency(int coinsToAdd);
    /// Animates a change of the balance by `value`.
    void UpdateCurrencyAnim(int value);
    /// Called by the animation.
    void StartLerpEvent();
    /// "1,234,567"
    static std::string ConvertCoinsToText(int value);

    void OnCreate() override;
    void Update() override;

private:
    void UpdateCurrencyText(int value);
    void UpdateCurrencyAnimText(int value);

    Ref<Text> coinsText, coinsAnimText;
    Ref<Canvas> canvas;
    Ref<Animator> animator;
    int oldCoins = 0, newCoins = 0;
    float timer = 0;
    bool animating = false;
};

}  // namespace Corvane::KeldarFootball
