#pragma once

#include "engine/content/Asset.h"
#include "engine/content/Picture.h"
#include "game/catalogue/modes/Levels.h"

namespace Corvane::KeldarFootball {

/// A mini-game, judged by three stars.
struct DailyChallengeDefinition : BaseChallengeDefinition {
    static void Describe(Type<DailyChallengeDefinition>& type) { type.Base<BaseChallengeDefinition>(); }
    std::string LocalizedTitle() const override;
    std::string LocalizedLongDescription() const override;
    std::string LocalizedLongDescriptionSwipe() const override { return LocalizedLongDescription(); }
};

/// A match with a rule of its own, which belongs to a division of the ladder.
struct DailyChallengeSpecialDefinition : BaseCareerDefinition {
    static void Describe(Type<DailyChallengeSpecialDefinition>& type);
    int uniqueID = 0;  ///< of the training's node that tells whether it is open
    int matchId = 0;   ///< of a practice match; 0: none
    int division = 0;  ///< whose trophy opens it
    Asset<Picture> icon;
    SpecialMode modeType = SpecialMode::None;

    std::string LocalizedTitle() const override;
    std::string LocalizedLongDescription() const override;
};

struct DailyChallengeDatabase : BaseLevelDatabase<DailyChallengeDefinition> {
    static void Describe(Type<DailyChallengeDatabase>& type);
    std::vector<std::vector<int>> days;  ///< the levels of each, in their order; after the last day comes the first
    std::vector<DailyChallengeSpecialDefinition> specialModes;

    /// None if there is none.
    const DailyChallengeSpecialDefinition* GetSpecialModeById(int id) const;
    const DailyChallengeSpecialDefinition* GetSpecialModeByType(SpecialMode type) const;
    const DailyChallengeSpecialDefinition* SpecialModeByDivision(int division) const;
    /// -1 stands for all divisions.
    std::vector<const DailyChallengeSpecialDefinition*> SpecialModesByDivision(int division) const;
};
template <>
inline constexpr std::string_view DatabaseName<DailyChallengeDatabase> = "dailyChallenges";

/// What the computer's players on the ladder are called.
struct LadderNameDatabase {
    static void Describe(Type<LadderNameDatabase>& type) { type.Fields<&LadderNameDatabase::names>(); }
    std::vector<std::string> names;
};
template <>
inline constexpr std::string_view DatabaseName<LadderNameDatabase> = "ladderNames";

}  // namespace Corvane::KeldarFootball
