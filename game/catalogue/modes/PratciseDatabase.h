#pragma once

#include "engine/content/Asset.h"
#include "engine/content/Picture.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// A drill: what is played in a level, whatever mode it belongs to.
struct PratciseDefinition : BaseDatabaseDefinition {
    static void Describe(Type<PratciseDefinition>& type);
    int categoryId = 0;  ///< in the menus that list drills
    int matchId = 0;     ///< above 0: that match is played instead
    Asset<Picture> logo, image;
    int numObjectives = 3, numAttempts = 10;
    float rollDrag = 0;    ///< of the ball, where a try waits until it rests; 0: as ever
    Asset<Template> data;  ///< with the level's script on its root

    std::string Title() const;
    std::string Description() const;
    /// What the career's node that plays it says, or else its own.
    std::string DescriptionLong() const;
    std::string DescriptionLongSwipe() const;
};

/// A match that begins in the middle.
struct PratciseMatchDefinition {
    static void Describe(Type<PratciseMatchDefinition>& type);
    int id = 0;
    int startTime = 0;     ///< minute; above 119: a shoot-out
    int gameTimeMult = 0;  ///< length of the match; below 1: as chosen
    int homeScore = 0, awayScore = 0;
    int homeTeam = 0, awayTeam = 0;
    int awayTeamAlt = 0;  ///< the opponent of those whose club is `awayTeam`
};

/// What the menus that list drills give for some of them.
struct PratciseRewardDefinition {
    static void Describe(Type<PratciseRewardDefinition>& type);
    int id = 0, position = 0;
    Asset<Picture> logoLocked, logoUnlocked, logoDone, image;

    std::string Title() const;
    std::string Description() const;
    std::string DescriptionLong() const;
};

/// All drills, matches and rewards of the training.
struct PratciseDatabase {
    static void Describe(Type<PratciseDatabase>& type);
    std::vector<PratciseDefinition> pratcises;
    std::vector<PratciseMatchDefinition> pratciseMatches;
    std::vector<PratciseRewardDefinition> pratciseRewards;

    /// The first with that id; none if there is none.
    const PratciseDefinition* GetPratciseById(int id) const;
    const PratciseMatchDefinition* GetPratciseMatchById(int id) const;
    std::vector<const PratciseDefinition*> GetPratcisesByCategory(int categoryId) const;
};
template <>
inline constexpr std::string_view DatabaseName<PratciseDatabase> = "careerPratcises";

}  // namespace Corvane::KeldarFootball
