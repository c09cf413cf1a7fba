#pragma once

#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// Base class for the levels and map nodes of all game modes. Contains their drill, stadium and texts.
struct BaseCareerDefinition : BaseDatabaseDefinition {
    static void Describe(Type<BaseCareerDefinition>& type);
    virtual ~BaseCareerDefinition() = default;

    int pratciseId = 0;  ///< id of the level's drill; below 1: no drill
    std::string title;   ///< a text key if `isLocalized`
    bool isLocalized = false;
    int stadiumId = 0;        ///< 0: the default stadium
    bool isAdvanced = false;  ///< plays a harder version of the drill, if there is one

    virtual std::string LocalizedTitle() const { return {}; }
    virtual std::string LocalizedLongDescription() const { return {}; }
    virtual std::string LocalizedLongDescriptionSwipe() const { return {}; }
};

/// The measure that determines the player's rank in a challenge.
enum class LevelChallengeType { Unknown, Time, Score, Attempts };
/// Bit flags for the counters that are shown during a level. If Goals is set, the objectives are goals.
enum class LevelChallengeTypeFlag { None = 0, Time = 1, Score = 2, Objectives = 4, Attempts = 8, Goals = 16 };

/// The requirement for one star.
struct LevelChallengeRank {
    static void Describe(Type<LevelChallengeRank>& type);
    int reward = 0;        ///< points for reaching this rank; 0: the rank's default
    int threshold = 0;     ///< seconds, points, attempts or objectives
    int altThreshold = 0;  ///< threshold for swipe controls; 0: same as `threshold`

    int Threshold() const;
};

/// A level that is rated with stars.
struct BaseChallengeDefinition : BaseCareerDefinition {
    static void Describe(Type<BaseChallengeDefinition>& type);

    LevelChallengeType type = LevelChallengeType::Unknown;
    LevelChallengeTypeFlag typeFlag = LevelChallengeTypeFlag::None;
    int numObjectives = 0;                  ///< 0: the level has no objectives
    int numAttempts = 0;                    ///< 0: unlimited attempts
    std::vector<LevelChallengeRank> ranks;  ///< lowest first

    /// Whether this level is reused from the training mode. If so, its ranks depend on the number of attempts.
    virtual bool IsReusedTrainingLevel() const { return false; }
    int NumRanks() const { return int(ranks.size()); }
    const LevelChallengeRank* GetRank(int index) const;
    /// Whether the level shows all of the counters in `flag`.
    bool HasType(LevelChallengeTypeFlag flag) const { return (int(typeFlag) & int(flag)) == int(flag); }

    /// The points for reaching a rank. GetRankByScore() converts them back to a number of stars.
    int GetRankScore(int rank) const;
    int GetRankByScore(int score) const;
    /// The default points for a rank.
    static int GetBaseReward(int rank);
    static constexpr int FailBaseReward = 10;
};

}  // namespace Corvane::KeldarFootball
