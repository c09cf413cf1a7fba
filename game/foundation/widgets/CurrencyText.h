#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Widgets.h"
#include "game/foundation/saves/Currency.h"

namespace Corvane::KeldarFootball {

/// Displays the player's coins, and counts up or down when their number changes.
class CurrencyText : public Component {
public:
    // The colours in which counters display gains and losses.
    static constexpr Color kGainColor = Color::FromHex(0x8cc63f), kLossColor = Color::FromHex(0xff1d25);
    static constexpr float kCountAnimationSpeed = 4;  ///< per second, so counting takes a quarter of a second

    static void Describe(Type<CurrencyText>& type);

    void SetState(bool enabled);
    /// Displays the player's coins, and counts up any that were earned in the last match or level. Called when the
    /// screen opens.
    void ShowEarnings();
    /// Displays the player's coins minus `coinsToAdd`, without animation. Use this if a later animation adds these
    /// coins.
    void UpdateCurrency(int coinsToAdd);
    /// Animates the display after the player's coins have changed by `change`.
    void UpdateCurrencyAnim(int change);
    /// Starts the counting animation. Called by an animation event.
    void StartLerpEvent();

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    void UpdateCurrencyText(int coinCount);
    /// Displays the same number again, with the separators of the new language.
    void LanguageChanged() { UpdateCurrencyText(displayedCoins); }
    void UpdateCurrencyAnimText(int change);

    Ref<Text> coinsText, coinsAnimText;
    Ref<Canvas> canvas;
    Ref<Animator> animator;
    int displayedCoins = 0, oldCoins = 0, newCoins = 0;
    float timer = 0;
    bool isAnimating = false;
};

}  // namespace Corvane::KeldarFootball
