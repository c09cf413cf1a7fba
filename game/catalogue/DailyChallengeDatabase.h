#pragma once

#include "game/catalogue/Levels.h"

namespace Corvane::KeldarFootball {

/// A mini-game, judged by three stars.
struct DailyChallengeDefinition : BaseChallengeDefinition {
    static void Describe(Type<DailyChallengeDefinition>& type) { type.Base<BaseChallengeDefinition>(); }
    std::string LocalizedTitle() const override;
    std::string LocalizedLongDescription() const override;
    std::string LocalizedLongDescriptionSwipe() const override { return LocalizedLongDescription(); }
};

struct DailyChallengeDatabase : BaseLevelDatabase<DailyChallengeDefinition> {
    static void Describe(Type<DailyChallengeDatabase>& type) {
        type.Base<BaseLevelDatabase<DailyChallengeDefinition>>();
    }
};
template <>
inline constexpr std::string_view DatabaseName<DailyChallengeDatabase> = "dailyChallenges";

}  // namespace Corvane::KeldarFootball
