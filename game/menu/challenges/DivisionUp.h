#pragma once

#include "engine/animation/Animator.h"
#include "game/foundation/windows/GameWindow.h"
#include "game/menu/challenges/DoublePoints.h"

namespace Corvane::KeldarFootball {

/// The message at the end of a cycle: the next division, whose emblem replaces the old one, or five new levels. Covers
/// everything until the player closes it.
class DivisionUp : public GameWindow {
public:
    static void Describe(Type<DivisionUp>& type);

    /// `from`: the division before the promotion; empty if there was none.
    void Open(std::optional<int> from, bool isDouble);
    /// True until the player closes the window, but not while it fades out.
    bool IsUp() const { return isUp; }
    bool IsAnimating() const { return !IsHidden() && !waitsForTap; }

    void TriggerHide();

    // Called by its animation.
    void EventArrowSound();
    void EventParticles();
    void EventSpriteSwap();
    void ShowEventOut() { waitsForTap = true; }
    void HideEventOut() { Hide(); }

    void OnCreate() override { animator = GetObject().Get<Animator>(); }

private:
    Ref<Object> newCycleObj, divisionObj;
    Ref<Image> divisionSprite;
    Ref<Text> divisionName;
    Ref<DoublePoints> doubleRewards;
    Ref<Animator> animator;
    int newDivision = 0;
    Asset<Picture> newEmblem;  ///< preloaded while the old one is shown
    bool isUp = false, waitsForTap = false;
};

}  // namespace Corvane::KeldarFootball
