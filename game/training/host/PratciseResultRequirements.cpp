#include "engine/base/Format.h"
#include "game/training/host/PracticeResultUI.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<PratciseResultRequirements> kPratciseResultRequirements;

}  // namespace

void PratciseResultRequirements::Describe(Type<PratciseResultRequirements>& type) {
    type.Fields<&PratciseResultRequirements::ranks, &PratciseResultRequirements::stars>();
}

void PratciseResultRequirements::SetRanks(const BaseChallengeDefinition& level, const Asset<Picture>& star,
                                          bool doubleRewards) {
    const bool bringsStars = star.IsSet();
    for (int i = 0; i < int(ranks.size()); ++i) {
        const CareerModeInfoRank& line = *ranks[size_t(i)];
        const LevelChallengeRank* rank = level.GetRank(i);
        line.GetObject().SetActive(rank);
        if (!rank) continue;
        const int reward = rank->reward > 0 ? rank->reward : BaseChallengeDefinition::GetBaseReward(i);
        line.Reward().SetContent(Format("{0}", doubleRewards ? 2 * reward : reward));
        line.Label().SetContent("- " + CareerModeInfoRank::TextOf(level, *rank));
        line.Reward().SetEnabled(!bringsStars);
        line.Icon().SetEnabled(!bringsStars);
        Object& group = *stars[size_t(i)];
        group.SetActive(bringsStars);
        if (bringsStars) group.ForEach<Image>([&](Image& image) { image.SetSprite(star); });
    }
}

}  // namespace Corvane::KeldarFootball
