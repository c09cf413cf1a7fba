#pragma once

#include "engine/content/Asset.h"
#include "engine/content/Picture.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// The categories of achievements, in display order. Cups that aren't listed here use their GameType value instead.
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

/// An achievement with several stages. Each stage gives a reward when the achievement's counter reaches Threshold().
struct AchievementDefinition {
    static void Describe(Type<AchievementDefinition>& type);
    int id = 0;
    AchievementCategoryType category = AchievementCategoryType::General;
    std::vector<int> values;   ///< additional amount required for each stage
    std::vector<int> rewards;  ///< in coins
    Asset<Picture> icon;

    int NumStages() const { return int(values.size()); }
    /// The counter value at which a stage is reached. Returns 0 if `stage` is negative.
    int Threshold(int stage) const;
    /// The counter value at which the last stage is reached. The counter stops there.
    int Total() const { return Threshold(NumStages() - 1); }
    int StagesReached(int value) const;
    /// The localized text for a stage, such as "Score 40 goals". `format` is applied to the number, for example to add
    /// a colour.
    std::string Description(int stage, std::string_view format = "{0}") const;
};

struct AchievementCategoryDefinition {
    static void Describe(Type<AchievementCategoryDefinition>& type);
    AchievementCategoryType category = AchievementCategoryType::General;
    std::string title;  ///< text key
};

struct AchievementDatabase {
    static void Describe(Type<AchievementDatabase>& type);
    std::vector<AchievementCategoryDefinition> categories;
    std::vector<AchievementDefinition> achievements;

    const AchievementDefinition* GetAchievementDefinition(int id) const;
    std::vector<const AchievementDefinition*> GetAchievementsByCategory(AchievementCategoryType category) const;
    /// The categories that contain achievements.
    std::vector<AchievementCategoryType> AllCategories() const;
    std::string GetCategoryTitle(AchievementCategoryType category) const;
};
template <>
inline constexpr std::string_view DatabaseName<AchievementDatabase> = "achievements";

}  // namespace Corvane::KeldarFootball
