#include "engine/base/Format.h"
#include "game/training/host/PracticeResultUI.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<PratciseResultRequirements> kPratciseResultRequirements;

}  // namespace

void PratciseResultRequirements::Describe(Type<PratciseResultRequirements>& type) {
    type.Fields<&PratciseResultRequirements::ranks, &PratciseResultRequirements::stars>();
}

void PratciseResultRequirements::SetRanks(const BaseChallengeDefinition& level, const Asset<Picture>& star,
                                          bool doubleRewards) {
    const bool awardsStars = star.IsSet();
    for (int i = 0; i < int(ranks.size()); ++i) {
        const CareerModeInfoRank& row = *ranks[size_t(i)];
        const LevelChallengeRank* rank = level.GetRank(i);
        row.GetObject().SetActive(rank);
        if (!rank) continue;
        const int reward = rank->reward > 0 ? rank->reward : BaseChallengeDefinition::GetBaseReward(i);
        row.Reward().SetContent(Format("{0}", doubleRewards ? 2 * reward : reward));
        row.Label().SetContent("- " + CareerModeInfoRank::FormatRequirement(level, *rank));
        row.Reward().SetEnabled(!awardsStars);
        row.Icon().SetEnabled(!awardsStars);
        Object& group = *stars[size_t(i)];
        group.SetActive(awardsStars);
        if (awardsStars) group.ForEach<Image>([&](Image& image) { image.SetSprite(star); });
    }
}

}  // namespace Corvane::KeldarFootball
