#pragma once

#include "game/foundation/widgets/FillingBar.h"
#include "game/training/host/LevelMode.h"

namespace Corvane::KeldarFootball {

/// How far a challenge has brought the player on the way to its third star. It fills before his eyes, and each rank
/// that it reaches lights up.
class ChallengeBar : public Component {
public:
    static void Describe(Type<ChallengeBar>& type);
    static constexpr int kRanks = 3;  ///< with fewer there is nothing to show

    /// `result` is what the ranks judged.
    void Setup(const BaseChallengeDefinition& level, const LevelOutcome& outcome, int result);
    void StartLerp();

    void Update() override;

private:
    struct Mark {
        static void Describe(Type<Mark>& type);
        Ref<Image> place, icon;
        Ref<Text> score, threshold;
        Ref<Sparks> explosion;
    };
    void Reveal(const Mark& mark) const;

    Ref<Object> oldBar;  ///< as far as he had come before
    Ref<FillingBar> newBar;
    std::vector<Mark> ranks;
    Asset<Picture> trophy, star;  ///< where ranks bring points, and elsewhere
    Color hiddenColor, showColor;
    int reached = 0;     ///< ranks
    float newValue = 0;  ///< how full it gets
};

}  // namespace Corvane::KeldarFootball
