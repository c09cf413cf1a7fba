#include "game/training/host/ChallengeBar.h"

#include "engine/base/Format.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<ChallengeBar> kChallengeBar;

constexpr float kRank = 1.0f / ChallengeBar::kRanks;  // share of the bar

/// The fill of the bar, 0 to 1. Each rank is worth a third, and progress towards the next rank is interpolated.
/// Thresholds may increase or decrease from rank to rank.
float FillOf(const BaseChallengeDefinition& level, int reached, int result) {
    if (reached <= 0) return 0;
    if (reached >= ChallengeBar::kRanks) return 1;
    const float from = float(level.GetRank(reached - 1)->Threshold()), to = float(level.GetRank(reached)->Threshold());
    return (float(reached) + InverseLerp(from, to, float(result))) * kRank;
}

}  // namespace

void ChallengeBar::Mark::Describe(Type<Mark>& type) {
    type.Fields<&Mark::place, &Mark::icon, &Mark::score, &Mark::threshold, &Mark::explosion>();
}

void ChallengeBar::Describe(Type<ChallengeBar>& type) {
    type.Fields<&ChallengeBar::oldBar, &ChallengeBar::newBar, &ChallengeBar::ranks, &ChallengeBar::trophy,
                &ChallengeBar::star, &ChallengeBar::hiddenColor, &ChallengeBar::showColor>();
}

void ChallengeBar::Setup(const BaseChallengeDefinition& level, const LevelOutcome& outcome, int result) {
    const bool bringsPoints = LevelMode::Find(outcome.type, level.id).awardsPoints;
    for (int i = 0; i < kRanks; ++i) {
        const Mark& mark = ranks[size_t(i)];
        const int points = level.GetRankScore(i) * (outcome.doubleRewards ? 2 : 1);
        mark.score->SetContent(Format("{0}", bringsPoints ? points : i + 1));
        mark.threshold->SetContent(Format("{0}", level.GetRank(i)->Threshold()));
        mark.score->color = mark.threshold->color = hiddenColor;
        for (const Ref<Image>& image : {mark.place, mark.icon}) image->SetSprite(bringsPoints ? trophy : star);
        mark.icon->SetEnabled(false);
    }
    oldBar->GetRect()->SetAnchors({0, 0}, {float(outcome.from) * kRank, 1});
    oldBar->SetActive(outcome.from > 0);
    newBar->Set(0);
    reached = outcome.to;
    newValue = FillOf(level, reached, result);
}

void ChallengeBar::StartLerp() {
    if (newValue > 0) newBar->FillTo(newValue, 2 - 1.25f * newValue);
}

void ChallengeBar::Update() {
    for (int i = 0; i < std::min(reached, kRanks); ++i) {
        const Mark& mark = ranks[size_t(i)];
        const bool isThere = newBar->Share() >= std::min(float(i + 1) * kRank, newValue);
        if (isThere && !mark.icon->IsEnabled()) Reveal(mark);
    }
}

void ChallengeBar::Reveal(const Mark& mark) const {
    mark.explosion->Burst();
    mark.icon->SetEnabled(true);
    mark.score->color = {};
    mark.threshold->color = showColor;
}

}  // namespace Corvane::KeldarFootball
