#pragma once

#include "engine/content/Asset.h"
#include "engine/content/Picture.h"
#include "game/catalogue/modes/Levels.h"

namespace Corvane::KeldarFootball {

/// A daily challenge: a mini-game in which the player can earn up to three stars.
struct DailyChallengeDefinition : BaseChallengeDefinition {
    static void Describe(Type<DailyChallengeDefinition>& type) { type.Base<BaseChallengeDefinition>(); }
    std::string LocalizedTitle() const override;
    std::string LocalizedLongDescription() const override;
    std::string LocalizedLongDescriptionSwipe() const override { return LocalizedLongDescription(); }
};

/// A match with special rules, unlocked by winning a division in the daily challenges.
struct DailyChallengeSpecialDefinition : BaseCareerDefinition {
    static void Describe(Type<DailyChallengeSpecialDefinition>& type);
    int uniqueID = 0;  ///< id of the training node that stores whether the mode is unlocked
    int matchId = 0;   ///< id of the PratciseMatchDefinition; 0: none
    int division = 0;  ///< winning this division's trophy unlocks the mode
    Asset<Picture> icon;
    SpecialMode modeType = SpecialMode::None;

    std::string LocalizedTitle() const override;
    std::string LocalizedLongDescription() const override;
};

struct DailyChallengeDatabase : BaseLevelDatabase<DailyChallengeDefinition> {
    static void Describe(Type<DailyChallengeDatabase>& type);
    std::vector<std::vector<int>> days;  ///< level ids for each day; starts again after the last day
    std::vector<DailyChallengeSpecialDefinition> specialModes;

    const DailyChallengeSpecialDefinition* GetSpecialModeById(int id) const;
    const DailyChallengeSpecialDefinition* GetSpecialModeByType(SpecialMode type) const;
    const DailyChallengeSpecialDefinition* SpecialModeByDivision(int division) const;
    /// The special modes that a division unlocks. If `division` is -1, returns all special modes.
    std::vector<const DailyChallengeSpecialDefinition*> SpecialModesByDivision(int division) const;
};
template <>
inline constexpr std::string_view DatabaseName<DailyChallengeDatabase> = "dailyChallenges";

/// The names of the AI players in the ranking of the daily challenges.
struct LadderNameDatabase {
    static void Describe(Type<LadderNameDatabase>& type) { type.Fields<&LadderNameDatabase::names>(); }
    std::vector<std::string> names;
};
template <>
inline constexpr std::string_view DatabaseName<LadderNameDatabase> = "ladderNames";

}  // namespace Corvane::KeldarFootball
