#pragma once

#include "game/foundation/widgets/ProgressBar.h"

namespace Corvane::KeldarFootball {

/// A progress bar for the player's XP, between the badges of the current and the next level.
class XpBar : public Component {
public:
    static void Describe(Type<XpBar>& type);

    void Setup(int xp);
    /// Animates the bar to `targetXp`, the player's new total XP. Does nothing at the highest level.
    void StartLerp(int targetXp);

    void OnCreate() override;

private:
    void ShowXp(int xp, int requiredXp) const;
    void OnFilled() const;

    Ref<Image> currentLvl, nextLvl;
    Ref<Text> text;
    Ref<ProgressBar> bar;
    Ref<Sparks> textSparks;  ///< emitted when the bar has reached its new length
    float lerpSpeed = 2;
    int targetXpInLevel = 0, xpNeeded = 0;  ///< both within this level; xpNeeded is 0 at the highest level
};

}  // namespace Corvane::KeldarFootball
