#include "game/catalogue/modes/AchievementDatabase.h"

#include <numeric>

#include "engine/base/Format.h"
#include "game/foundation/basics/Core.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

void AchievementDefinition::Describe(Type<AchievementDefinition>& type) {
    type.Fields<&AchievementDefinition::id, &AchievementDefinition::category, &AchievementDefinition::values,
                &AchievementDefinition::rewards, &AchievementDefinition::icon>();
}

void AchievementCategoryDefinition::Describe(Type<AchievementCategoryDefinition>& type) {
    type.Fields<&AchievementCategoryDefinition::category, &AchievementCategoryDefinition::title>();
}

void AchievementDatabase::Describe(Type<AchievementDatabase>& type) {
    type.Fields<&AchievementDatabase::categories, &AchievementDatabase::achievements>();
}

int AchievementDefinition::Threshold(int stage) const {
    return std::accumulate(values.begin(), values.begin() + std::clamp(stage + 1, 0, NumStages()), 0);
}

int AchievementDefinition::StagesReached(int value) const {
    int stages = 0;
    while (stages < NumStages() && value >= Threshold(stages)) ++stages;
    return stages;
}

std::string AchievementDefinition::Description(int stage, std::string_view format) const {
    const int value = values[size_t(std::clamp(stage, 0, NumStages() - 1))];
    const int shown = id == Core::AchievementGeneralDistanceId ? value / 1000 : value;
    return Format(Loc::GetPlural(Format("achiev_{0}_desc", id), shown), Format(format, shown));
}

const AchievementDefinition* AchievementDatabase::GetAchievementDefinition(int id) const {
    const auto found = std::ranges::find(achievements, id, &AchievementDefinition::id);
    return found == achievements.end() ? nullptr : &*found;
}

std::vector<const AchievementDefinition*> AchievementDatabase::GetAchievementsByCategory(
    AchievementCategoryType category) const {
    std::vector<const AchievementDefinition*> found;
    for (const AchievementDefinition& achievement : achievements) {
        if (achievement.category == category) found.push_back(&achievement);
    }
    return found;
}

std::vector<AchievementCategoryType> AchievementDatabase::AllCategories() const {
    std::set<AchievementCategoryType> used;
    for (const AchievementDefinition& achievement : achievements) used.insert(achievement.category);
    return {used.begin(), used.end()};
}

std::string AchievementDatabase::GetCategoryTitle(AchievementCategoryType category) const {
    const auto found = std::ranges::find(categories, category, &AchievementCategoryDefinition::category);
    return found == categories.end() ? "" : Loc::Get(found->title);
}

}  // namespace Corvane::KeldarFootball
