#pragma once

#include "engine/content/Picture.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// The types of season objectives. Save files contain the numeric values, so they must not change.
enum class RealCareerSeasonObjectiveType { Standing = 0, PlayerStats = 1, Match = 2, General = 4 };

/// An objective that a club can have for a season in the league career.
struct RealCareerSeasonObjectiveDefinition {
    static void Describe(Type<RealCareerSeasonObjectiveDefinition>& type);
    std::string name;
    int id = 0;  ///< a Core::SeasonObjective... constant, unique within its type
    RealCareerSeasonObjectiveType type = RealCareerSeasonObjectiveType::Standing;
    std::string localizedDescription;  ///< text key of its title; {0} is the target
    int value = 0;
    bool reverse = false;  ///< achieved at the end of the season unless it has failed by then
    Asset<Picture> icon, failedIcon;
    bool active = true;

    std::string LocalizedDescription() const;
};

/// All season objectives. Only active ones are used.
struct RealCareerSeasonObjectivesDatabase {
    static void Describe(Type<RealCareerSeasonObjectivesDatabase>& type);
    using Definitions = std::vector<RealCareerSeasonObjectiveDefinition>;
    Definitions standing, playerStats, match, general;

    /// The types of objectives. Each season has one objective of each type, in this order.
    static constexpr std::array kTypes = {RealCareerSeasonObjectiveType::Standing,
                                          RealCareerSeasonObjectiveType::PlayerStats,
                                          RealCareerSeasonObjectiveType::Match, RealCareerSeasonObjectiveType::General};

    const Definitions& GetObjectivesByType(RealCareerSeasonObjectiveType type) const;
    /// The active objective with this type and id, or nullptr if there is none.
    const RealCareerSeasonObjectiveDefinition* GetSeasonObjectiveDefinition(RealCareerSeasonObjectiveType type,
                                                                            int id) const;
};
template <>
inline constexpr std::string_view DatabaseName<RealCareerSeasonObjectivesDatabase> = "seasonObjectivesDatabase";

}  // namespace Corvane::KeldarFootball
