#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Widgets.h"
#include "game/foundation/saves/Currency.h"

namespace Corvane::KeldarFootball {

/// Displays the player's energy, and a countdown to the next unit.
class EnergyText : public Component {
public:
    static void Describe(Type<EnergyText>& type);

    void SetState(bool enabled);
    /// Displays the player's current energy without animation.
    void UpdateEnergy();
    /// Animates the display after the player's energy has changed by `change`.
    void UpdateEnergyAnim(int change);
    void UpdateRefillText(bool isCapped, int secondsToNextRefill, bool shouldMoveEnergyText);
    /// Adds the energy that has refilled since the last call, and updates the countdown to the next unit. Call every
    /// frame while the counter is visible.
    void ShowRefill();
    /// Starts the counting animation. Called by an animation event.
    void StartLerpEvent();

    void OnCreate() override;
    void Update() override;

private:
    void DisplayEnergy(int energy);

    Ref<Text> energyText, energyRefillText, energyAnimText;
    Ref<Object> energyRefillParent;
    Ref<Canvas> canvas;
    Ref<Animator> animator;
    Vec2 defaultOffsetMax{0};
    int oldEnergy = 0, newEnergy = 0;
    float timer = 0;
    bool isAnimating = false, isRefillShown = false;
};

}  // namespace Corvane::KeldarFootball
