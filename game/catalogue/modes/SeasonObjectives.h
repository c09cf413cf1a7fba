#pragma once

#include "engine/content/Picture.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// The numbers stand in saved files.
enum class RealCareerSeasonObjectiveType { Standing = 0, PlayerStats = 1, Match = 2, General = 4 };

/// What a club of the league career may be asked to reach in a season.
struct RealCareerSeasonObjectiveDefinition {
    static void Describe(Type<RealCareerSeasonObjectiveDefinition>& type);
    std::string name;
    int id = 0;  ///< what it is about: Core::SeasonObjective..., within its type
    RealCareerSeasonObjectiveType type = RealCareerSeasonObjectiveType::Standing;
    std::string localizedDescription;  ///< key of its title, with the target as {0}
    int value = 0;                     ///< the target
    bool reverse = false;              ///< reached unless it was missed before the season's end
    Asset<Picture> icon, failedIcon;
    bool active = true;

    std::string LocalizedDescription() const;
};

/// All of them. Only active ones are given out.
struct RealCareerSeasonObjectivesDatabase {
    static void Describe(Type<RealCareerSeasonObjectivesDatabase>& type);
    using Definitions = std::vector<RealCareerSeasonObjectiveDefinition>;
    Definitions standing, playerStats, match, general;

    /// A season has one of each, in this order.
    static constexpr std::array kTypes = {RealCareerSeasonObjectiveType::Standing,
                                          RealCareerSeasonObjectiveType::PlayerStats,
                                          RealCareerSeasonObjectiveType::Match, RealCareerSeasonObjectiveType::General};

    const Definitions& GetObjectivesByType(RealCareerSeasonObjectiveType type) const;
    /// None unless it is active.
    const RealCareerSeasonObjectiveDefinition* GetSeasonObjectiveDefinition(RealCareerSeasonObjectiveType type,
                                                                            int id) const;
};
template <>
inline constexpr std::string_view DatabaseName<RealCareerSeasonObjectivesDatabase> = "seasonObjectivesDatabase";

}  // namespace Corvane::KeldarFootball
