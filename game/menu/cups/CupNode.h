#pragma once

#include "game/menu/pieces/CircularMapNode.h"
#include "game/modes/cups/CupProgress.h"

namespace Corvane::KeldarFootball {

/// A star of a level, shown as an empty slot until the player has won it.
class CupStar : public Component {
public:
    static void Describe(Type<CupStar>& type);
    void SetWon(bool isWon);
    /// Animates a newly won star after `delay` seconds.
    Routine FlyIn(float delay);

private:
    Ref<Object> star, light;
};

/// A node on a cup's map: the team selection, a level, a match or the trophy.
class CupNode : public CircularMapNode {
public:
    static void Describe(Type<CupNode>& type);

    const CupDefinition& Definition() const { return *definition; }
    void Setup(const Cup& cup, const CupDefinition& newDefinition);
    /// Shows the node's progress. If `forceLock` is true, the node looks locked until its unlock animation plays.
    void Show(const CupProgress& progress, bool forceLock);
    void UpdateLabel(const CupProgress& progress);

    /// Animates the icon that marks a level with stars left to win, if the icon is visible.
    void RepeatAnimation();
    void Update() override;

    void ShowStars(int count);
    /// Animates the newly won stars one after the other. `oldCount` and `newCount` are the player's stars before and
    /// after playing the level.
    Routine StarsAnimation(int oldCount, int newCount);

private:
    void ShowMatch(const CupProgress& progress, const CupMatchProgressNode& match);
    void UpdateBallRotation();
    Routine AnimateRepeatIcon();
    Routine AnimateDoneStamp(float delay);

    const CupDefinition* definition = nullptr;
    Ref<Object> starsParent;  ///< shown once the level is completed
    std::vector<Ref<CupStar>> stars;
    Ref<Object> repeatIcon;         ///< shown while the player can still win stars
    Ref<Object> doneStamp;          ///< shown once all stars are won
    Ref<Object> notificationBadge;  ///< shown while the player can do something here
    float ballSpinTimer = 0;        ///< seconds until the ball icon of an unlocked level finishes its next spin
    Ref<Image> homeTeamFlag, awayTeamFlag;
    Ref<Text> matchResult;
};

}  // namespace Corvane::KeldarFootball
