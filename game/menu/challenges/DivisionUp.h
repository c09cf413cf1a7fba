#pragma once

#include "engine/animation/Animator.h"
#include "game/foundation/windows/GameWindow.h"
#include "game/menu/challenges/DoublePointsBadge.h"

namespace Corvane::KeldarFootball {

/// A full-screen message at the end of a cycle of daily challenges. Announces either a promotion to the next division,
/// or new levels.
class DivisionUp : public GameWindow {
public:
    static void Describe(Type<DivisionUp>& type);

    /// Shows the message. `oldDivision` is the division before the promotion, or nullopt if the player wasn't promoted.
    void Open(std::optional<int> oldDivision, bool isDouble);
    /// Returns true until the player closes the message. Already returns false while it fades out.
    bool IsUp() const { return isUp; }
    bool IsAnimating() const { return !IsHidden() && !isWaitingForTap; }

    void TriggerHide();

    // Called by the animation.
    void EventArrowSound();
    void EventParticles();
    void EventSpriteSwap();
    void ShowEventOut() { isWaitingForTap = true; }
    void HideEventOut() { Hide(); }

    void OnCreate() override { animator = GetObject().Get<Animator>(); }

private:
    Ref<Object> newCycleObj, divisionObj;
    Ref<Image> divisionSprite;
    Ref<Text> divisionName;
    Ref<DoublePointsBadge> doubleRewards;
    Ref<Animator> animator;
    int newDivision = 0;
    Asset<Picture> newEmblem;  ///< preloaded while the old emblem is shown
    bool isUp = false, isWaitingForTap = false;
};

}  // namespace Corvane::KeldarFootball
