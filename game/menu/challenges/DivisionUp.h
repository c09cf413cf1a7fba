#pragma once

#include "engine/animation/Animator.h"
#include "game/foundation/windows/GameWindow.h"
#include "game/menu/challenges/DoubleRewardsBadge.h"

namespace Corvane::KeldarFootball {

/// A full-screen message at the end of a cycle of daily challenges. Announces a promotion to the next division or, if
/// there is none, new levels.
class DivisionUp : public GameWindow {
public:
    static void Describe(Type<DivisionUp>& type);

    /// Shows the message. `oldDivision` is the division before the promotion, or nullopt if the player wasn't promoted.
    /// `hasDoubleRewards` is true if the next cycle awards double points.
    void Open(std::optional<int> oldDivision, bool hasDoubleRewards);
    /// Whether the message is open. Returns false as soon as the player closes it, even while it fades out.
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
    Ref<DoubleRewardsBadge> doubleRewards;
    Ref<Animator> animator;
    int newDivision = 0;
    Asset<Picture> newDivisionSprite;  ///< preloaded while the old sprite is shown
    bool isUp = false, isWaitingForTap = false;
};

}  // namespace Corvane::KeldarFootball
