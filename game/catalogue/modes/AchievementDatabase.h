#pragma once

#include "engine/content/Asset.h"
#include "engine/content/Picture.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// Achievement categories in display order. A cup without an enumerator here uses its GameType number.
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

/// A counter with several stages, each with a reward. The requirement for a stage is the sum of all values up to its
/// own.
struct AchievementDefinition {
    static void Describe(Type<AchievementDefinition>& type);
    int id = 0;
    AchievementCategoryType category = AchievementCategoryType::General;
    std::vector<int> values;   ///< what each stage requires on top of the previous one
    std::vector<int> rewards;  ///< in coins
    Asset<Picture> icon;

    int NumStages() const { return int(values.size()); }
    /// The counter value that a stage requires. 0 for a stage before the first.
    int Threshold(int stage) const;
    /// The requirement of the last stage. The counter never exceeds it.
    int Total() const { return Threshold(NumStages() - 1); }
    int StagesReached(int value) const;
    /// For example "Score 40 goals". Distance is shown in kilometres.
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
