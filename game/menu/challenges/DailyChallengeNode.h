#pragma once

#include "game/foundation/widgets/Effects.h"
#include "game/menu/pieces/NodeMapDisc.h"
#include "game/modes/challenges/DailyChallengeProgress.h"

namespace Corvane::KeldarFootball {

/// A node on the road of daily challenges. Its ID is that of the level, or of the trophy's training node.
class DailyChallengeBaseNode : public NodeMapDisc {
public:
    static void Describe(Type<DailyChallengeBaseNode>& type) { type.Base<NodeMapDisc>(); }
    Event<DailyChallengeBaseNode&> clicked;

    /// `place`: index on the road. `isStillLocked`: an animation will unlock it.
    virtual void Setup(const DailyChallengeProgress& progress, int place, bool isStillLocked) = 0;
    /// Reminds the player now and then that there are stars left to win.
    virtual void RepeatAnimation() {}

    void OnPointerClick(const PointerEvent&) override { clicked.Raise(*this); }
};

/// One of the five levels. Once it is won, it shows its stars and the best score.
class DailyChallengeNode final : public DailyChallengeBaseNode {
public:
    static void Describe(Type<DailyChallengeNode>& type);
    void Setup(const DailyChallengeProgress& progress, int place, bool isStillLocked) override;
    void RepeatAnimation() override;

private:
    Ref<Text> numPoints;
    Ref<Object> starsParent;         ///< shown once the level is won
    std::vector<Ref<Object>> stars;  ///< the earned ones are shown
    Ref<Object> done;                ///< shown if all stars were won
    Ref<Effects> repeatable;         ///< shown if there are stars left to win
};

/// The trophy of the division, at the end of the road.
class DailyChallengeSpecialNode final : public DailyChallengeBaseNode {
public:
    static void Describe(Type<DailyChallengeSpecialNode>& type);
    void Setup(const DailyChallengeProgress& progress, int place, bool isStillLocked) override;

private:
    Ref<Object> done;  ///< shown if the trophy was claimed
};

}  // namespace Corvane::KeldarFootball
