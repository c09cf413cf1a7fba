#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Widgets.h"
#include "game/foundation/saves/Currency.h"

namespace Corvane::KeldarFootball {

/// The coin counter. It counts up or down when the balance changes.
class CurrencyText : public Component {
public:
    // The colours that counters use for gains and losses.
    static constexpr Color kGainColor = Color::FromHex(0x8cc63f), kLossColor = Color::FromHex(0xff1d25);
    static constexpr float kCountSpeed = 4;  ///< per second, so counting takes a quarter of a second

    static void Describe(Type<CurrencyText>& type);

    void SetState(bool enabled);
    /// Called when the screen opens. Shows the balance, and counts up the coins earned in the last match or level.
    void ShowEarnings();
    /// Shows the balance without an animation. `coinsToAdd` is subtracted, because an animation will add these coins
    /// later.
    void UpdateCurrency(int coinsToAdd);
    /// Animates a change of the balance by `value`.
    void UpdateCurrencyAnim(int value);
    /// Starts counting. Called by an animation event.
    void StartLerpEvent();
    /// Formats an amount with thousands separators, such as "1,234,567".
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
    bool isAnimating = false;
};

}  // namespace Corvane::KeldarFootball
