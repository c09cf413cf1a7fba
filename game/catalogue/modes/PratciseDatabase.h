#pragma once

#include "engine/content/Asset.h"
#include "engine/content/Picture.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// A training drill, which levels of any mode can use.
struct PratciseDefinition : BaseDatabaseDefinition {
    static void Describe(Type<PratciseDefinition>& type);
    int categoryId = 0;  ///< category in menus that list drills
    int matchId = 0;     ///< above 0: id of the match that replaces the drill
    Asset<Picture> logo, image;
    int numObjectives = 3, numAttempts = 10;
    float rollDrag = 0;    ///< drag of the rolling ball, for drills that wait until it stops; 0: default
    Asset<Template> data;  ///< template with the level's script on its root

    std::string Title() const;
    std::string Description() const;
    /// The text of the training node that uses the drill, or the drill's own text if there is no such node.
    std::string DescriptionLong() const;
    std::string DescriptionLongSwipe() const;
};

/// A match that starts at a given time and score.
struct PratciseMatchDefinition {
    static void Describe(Type<PratciseMatchDefinition>& type);
    int id = 0;
    int startTime = 0;     ///< in minutes; above 119: starts with the penalty shoot-out
    int gameTimeMult = 0;  ///< match length; below 1: the default
    int homeScore = 0, awayScore = 0;
    int homeTeam = 0, awayTeam = 0;
    int awayTeamAlt = 0;  ///< the opponent if the player's own club is `awayTeam`
};

/// A reward shown in the menus that list drills.
struct PratciseRewardDefinition {
    static void Describe(Type<PratciseRewardDefinition>& type);
    int id = 0, position = 0;
    Asset<Picture> logoLocked, logoUnlocked, logoDone, image;

    std::string Title() const;
    std::string Description() const;
    std::string DescriptionLong() const;
};

/// All training drills, matches and rewards.
struct PratciseDatabase {
    static void Describe(Type<PratciseDatabase>& type);
    std::vector<PratciseDefinition> pratcises;
    std::vector<PratciseMatchDefinition> pratciseMatches;
    std::vector<PratciseRewardDefinition> pratciseRewards;

    /// The first drill with this id, or nullptr.
    const PratciseDefinition* GetPratciseById(int id) const;
    const PratciseMatchDefinition* GetPratciseMatchById(int id) const;
    std::vector<const PratciseDefinition*> GetPratcisesByCategory(int categoryId) const;
};
template <>
inline constexpr std::string_view DatabaseName<PratciseDatabase> = "careerPratcises";

}  // namespace Corvane::KeldarFootball
