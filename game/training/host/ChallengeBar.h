#pragma once

#include "game/foundation/widgets/ProgressBar.h"
#include "game/training/host/LevelMode.h"

namespace Corvane::KeldarFootball {

/// A progress bar that shows the result of a challenge. Each third of the bar belongs to a star, which lights up when
/// the bar reaches it.
class ChallengeBar : public Component {
public:
    static void Describe(Type<ChallengeBar>& type);
    static constexpr int kRankCount = 3;  ///< levels with fewer ranks don't show a bar

    /// Prepares the bar for a result. `rankedValue` is the value that determines the rank, such as the score.
    void Setup(const BaseChallengeDefinition& level, const LevelOutcome& outcome, int rankedValue);
    void StartLerp();

    void Update() override;

private:
    struct RankMarker {
        static void Describe(Type<RankMarker>& type);
        Ref<Image> iconPlaceholder, icon;
        Ref<Text> score, threshold;
        Ref<Sparks> sparks;
    };
    void HighlightMarker(const RankMarker& marker) const;

    Ref<Object> oldBar;  ///< shows the previous best result
    Ref<ProgressBar> newBar;
    std::vector<RankMarker> ranks;
    Asset<Picture> trophy, star;  ///< `trophy` in modes whose ranks give points, `star` in all others
    Color hiddenColor, showColor;
    int reachedRankCount = 0;  ///< number of ranks reached
    float newValue = 0;        ///< final fill of `newBar`, 0 to 1
};

}  // namespace Corvane::KeldarFootball
