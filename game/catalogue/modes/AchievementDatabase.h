#pragma once

#include "engine/content/Asset.h"
#include "engine/content/Picture.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// The groups of achievements, in the order in which they are shown. That of a cup which only its record knows has the
/// number of the cup.
enum class AchievementCategoryType {
    General,
    Basics,
    DailyChallenges,
    Copa,
    Champions,
    Euro,
    QuickMatch,
    Tournament,
    Season,
    TeamManagement,
    RealCareer,
    Qatar,
};

/// Something that is counted, and pays at each of its stages. A stage is reached once the counter has come to the sum
/// of all values up to its own.
struct AchievementDefinition {
    static void Describe(Type<AchievementDefinition>& type);
    int id = 0;
    AchievementCategoryType category = AchievementCategoryType::General;
    std::vector<int> values;   ///< how much more each stage asks for than the one before
    std::vector<int> rewards;  ///< coins
    Asset<Picture> icon;

    int NumStages() const { return int(values.size()); }
    /// What the counter must come to; 0 for a stage before the first.
    int Threshold(int stage) const;
    /// What the last stage asks for: nothing is counted beyond it.
    int Total() const { return Threshold(NumStages() - 1); }
    int StagesReached(int value) const;
    /// "Score 40 goals". The distance is told in kilometres.
    std::string Description(int stage, std::string_view format = "{0}") const;
};

struct AchievementCategoryDefinition {
    static void Describe(Type<AchievementCategoryDefinition>& type);
    AchievementCategoryType category = AchievementCategoryType::General;
    std::string title;  ///< key of its text
};

struct AchievementDatabase {
    static void Describe(Type<AchievementDatabase>& type);
    std::vector<AchievementCategoryDefinition> categories;
    std::vector<AchievementDefinition> achievements;

    /// None for what nobody counts.
    const AchievementDefinition* GetAchievementDefinition(int id) const;
    std::vector<const AchievementDefinition*> GetAchievementsByCategory(AchievementCategoryType category) const;
    /// Those that have achievements.
    std::vector<AchievementCategoryType> AllCategories() const;
    std::string TitleOf(AchievementCategoryType category) const;
};
template <>
inline constexpr std::string_view DatabaseName<AchievementDatabase> = "achievements";

}  // namespace Corvane::KeldarFootball
