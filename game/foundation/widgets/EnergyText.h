#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Widgets.h"
#include "game/foundation/saves/Currency.h"

namespace Corvane::KeldarFootball {

/// The energy counter, with the time until the next unit.
class EnergyText : public Component {
public:
    static void Describe(Type<EnergyText>& type);

    void SetState(bool enabled);
    /// Shows the current energy immediately, without an animation.
    void UpdateEnergy();
    /// Animates a change of the energy by `value`.
    void UpdateEnergyAnim(int value);
    void UpdateRefillText(bool isCapped, int seconds, bool moveText);
    /// Adds refilled energy to the counter, and updates the time until the next unit. Call this every frame while the
    /// counter is shown.
    void UpdateRefill();
    /// Starts counting. Called by an animation event.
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
