#include "game/training/host/CareerModeInfoRank.h"

#include "game/foundation/app/Utils.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<CareerModeInfoRank> kCareerModeInfoRank;
}

void CareerModeInfoRank::Describe(Type<CareerModeInfoRank>& type) {
    type.Fields<&CareerModeInfoRank::reward, &CareerModeInfoRank::label, &CareerModeInfoRank::icon>();
}

std::string CareerModeInfoRank::FormatRequirement(const BaseChallengeDefinition& level,
                                                  const LevelChallengeRank& rank) {
    static constexpr std::string_view kKeys[] = {"", "challenge_time_desc", "challenge_score_desc",
                                                 "challenge_attempt_desc"};
    const std::string_view key = !level.HasType(LevelChallengeTypeFlag::Goals)       ? kKeys[size_t(level.type)]
                                 : level.HasType(LevelChallengeTypeFlag::Objectives) ? "challenge_objectives_desc"
                                                                                     : "challenge_goals_desc";
    const int threshold = rank.Threshold();
    return key.empty() ? std::string() : Format(Loc::GetPlural(key, threshold), Utils::WhiteBold(threshold));
}

}  // namespace Corvane::KeldarFootball
