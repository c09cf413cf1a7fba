#pragma once

#include "game/foundation/widgets/Effects.h"
#include "game/menu/pieces/CircularMapNode.h"
#include "game/modes/challenges/DailyChallengeProgress.h"

namespace Corvane::KeldarFootball {

/// Base class for the nodes on the map of daily challenges: the levels and the trophy.
class DailyChallengeBaseNode : public CircularMapNode {
public:
    static void Describe(Type<DailyChallengeBaseNode>& type) { type.Base<CircularMapNode>(); }
    Event<DailyChallengeBaseNode&> Clicked;

    /// Shows the level or trophy at position `index` on the map. If `isStillLocked` is true, the node looks locked
    /// until its unlock animation plays.
    virtual void Setup(const DailyChallengeProgress& progress, int index, bool isStillLocked) = 0;
    /// Plays an animation if the player can still win stars in this level. Called every few seconds, as a reminder.
    virtual void RepeatAnimation() {}

    void OnPointerClick(const PointerEvent&) override { Clicked.Raise(*this); }
};

/// The node of a level. Once the player has won the level, the node shows its stars and the best score.
class DailyChallengeNode final : public DailyChallengeBaseNode {
public:
    static void Describe(Type<DailyChallengeNode>& type);
    void Setup(const DailyChallengeProgress& progress, int index, bool isStillLocked) override;
    void RepeatAnimation() override;

private:
    Ref<Text> numPoints;
    Ref<Object> starsParent;         ///< shown once the level is won
    std::vector<Ref<Object>> stars;  ///< one is shown for each star won
    Ref<Object> done;                ///< shown once all stars are won
    Ref<Effects> repeatable;         ///< shown while the player can still win stars
};

/// The node of the division's trophy, which is the last one on the map.
class DailyChallengeSpecialNode final : public DailyChallengeBaseNode {
public:
    static void Describe(Type<DailyChallengeSpecialNode>& type);
    void Setup(const DailyChallengeProgress& progress, int index, bool isStillLocked) override;

private:
    Ref<Object> done;  ///< shown once the trophy is claimed
};

}  // namespace Corvane::KeldarFootball
