#pragma once

#include "game/foundation/widgets/FillingBar.h"

namespace Corvane::KeldarFootball {

/// The player's experience within its level, between the badges of that level and the next.
class XpBar : public Component {
public:
    static void Describe(Type<XpBar>& type);

    void Setup(int xp);
    /// Animates the bar to an amount of experience within the shown level. At the highest level, it stays full.
    void StartLerp(int to);

    void OnCreate() override;

private:
    void ShowXp(int xp, int needed) const;
    void Filled() const;

    Ref<Image> currentLvl, nextLvl;
    Ref<Text> text;
    Ref<FillingBar> bar;
    Ref<Sparks> textSparks;  ///< emitted when the bar is filled
    float lerpSpeed = 2;
    int xpTo = 0, xpNeeded = 0;  ///< within this level; xpNeeded is 0 at the highest one
};

}  // namespace Corvane::KeldarFootball
