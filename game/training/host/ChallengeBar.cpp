#include "game/training/host/ChallengeBar.h"

#include "engine/base/Format.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<ChallengeBar> kChallengeBar;

constexpr float kRankShare = 1.0f / ChallengeBar::kRankCount;  // each rank's share of the bar

/// The fraction of the bar to fill, 0 to 1. The bar is empty until the first rank is reached. Each rank fills a third,
/// and values between two ranks are interpolated.
float ComputeFill(const BaseChallengeDefinition& level, int reachedRanks, int rankedValue) {
    if (reachedRanks <= 0) return 0;
    if (reachedRanks >= ChallengeBar::kRankCount) return 1;
    const float from = float(level.GetRank(reachedRanks - 1)->Threshold()),
                to = float(level.GetRank(reachedRanks)->Threshold());
    return (float(reachedRanks) + InverseLerp(from, to, float(rankedValue))) * kRankShare;
}

}  // namespace

void ChallengeBar::RankMarker::Describe(Type<RankMarker>& type) {
    type.Fields<&RankMarker::iconPlaceholder, &RankMarker::icon, &RankMarker::score, &RankMarker::threshold,
                &RankMarker::sparks>();
}

void ChallengeBar::Describe(Type<ChallengeBar>& type) {
    type.Fields<&ChallengeBar::oldBar, &ChallengeBar::newBar, &ChallengeBar::ranks, &ChallengeBar::trophy,
                &ChallengeBar::star, &ChallengeBar::hiddenColor, &ChallengeBar::showColor>();
}

void ChallengeBar::Setup(const BaseChallengeDefinition& level, const LevelOutcome& outcome, int rankedValue) {
    const bool awardsPoints = LevelMode::Find(outcome.gameType, level.id).hasPointRewards;
    for (int i = 0; i < kRankCount; ++i) {
        const RankMarker& mark = ranks[size_t(i)];
        const int points = level.GetRankScore(i) * (outcome.hasDoubleRewards ? 2 : 1);
        mark.score->SetContent(Format("{0}", awardsPoints ? points : i + 1));
        mark.threshold->SetContent(Format("{0}", level.GetRank(i)->Threshold()));
        mark.score->color = mark.threshold->color = hiddenColor;
        for (const Ref<Image>& image : {mark.iconPlaceholder, mark.icon})
            image->SetSprite(awardsPoints ? trophy : star);
        mark.icon->SetEnabled(false);
    }
    oldBar->GetLayoutRect()->SetAnchors({0, 0}, {float(outcome.progressBefore) * kRankShare, 1});
    oldBar->SetActive(outcome.progressBefore > 0);
    newBar->SetProgress(0);
    reachedRankCount = outcome.progressAfter;
    newValue = ComputeFill(level, reachedRankCount, rankedValue);
}

void ChallengeBar::StartLerp() {
    if (newValue > 0) newBar->AnimateTo(newValue, 2 - 1.25f * newValue);
}

void ChallengeBar::Update() {
    for (int i = 0; i < std::min(reachedRankCount, kRankCount); ++i) {
        const RankMarker& mark = ranks[size_t(i)];
        const bool isFilled = newBar->Progress() >= std::min(float(i + 1) * kRankShare, newValue);
        if (isFilled && !mark.icon->IsEnabled()) HighlightMarker(mark);
    }
}

void ChallengeBar::HighlightMarker(const RankMarker& marker) const {
    marker.sparks->EmitBurst();
    marker.icon->SetEnabled(true);
    marker.score->color = {};
    marker.threshold->color = showColor;
}

}  // namespace Corvane::KeldarFootball
