#include "game/catalogue/modes/Levels.h"

#include "game/foundation/saves/StoredSettings.h"

namespace Corvane::KeldarFootball {

void BaseCareerDefinition::Describe(Type<BaseCareerDefinition>& type) {
    type.Base<BaseDatabaseDefinition>();
    type.Fields<&BaseCareerDefinition::pratciseId, &BaseCareerDefinition::title, &BaseCareerDefinition::isLocalized,
                &BaseCareerDefinition::stadiumId, &BaseCareerDefinition::isAdvanced>();
}

void LevelChallengeRank::Describe(Type<LevelChallengeRank>& type) {
    type.Fields<&LevelChallengeRank::reward, &LevelChallengeRank::threshold, &LevelChallengeRank::altThreshold>();
}

int LevelChallengeRank::Threshold() const {
    return altThreshold > 0 && StoredSettings::Swipe() ? altThreshold : threshold;
}

void BaseChallengeDefinition::Describe(Type<BaseChallengeDefinition>& type) {
    type.Base<BaseCareerDefinition>();
    type.Fields<&BaseChallengeDefinition::type, &BaseChallengeDefinition::typeFlag,
                &BaseChallengeDefinition::numObjectives, &BaseChallengeDefinition::numAttempts,
                &BaseChallengeDefinition::ranks>();
}

const LevelChallengeRank* BaseChallengeDefinition::GetRank(int index) const {
    return index >= 0 && index < NumRanks() ? &ranks[size_t(index)] : nullptr;
}

int BaseChallengeDefinition::GetBaseReward(int rank) {
    constexpr std::array<int, 3> kRewards{80, 160, 240};
    return rank >= 0 && rank < int(kRewards.size()) ? kRewards[size_t(rank)] : 0;
}

int BaseChallengeDefinition::GetRankScore(int rank) const {
    const LevelChallengeRank* rankDefinition = GetRank(rank);
    return rankDefinition && rankDefinition->reward > 0 ? rankDefinition->reward : GetBaseReward(rank);
}

int BaseChallengeDefinition::GetRankByScore(int score) const {
    for (int rank = 0; rank < NumRanks(); ++rank) {
        if (score == GetRank(rank)->reward || score == GetBaseReward(rank)) return rank + 1;
    }
    return 0;
}

}  // namespace Corvane::KeldarFootball
