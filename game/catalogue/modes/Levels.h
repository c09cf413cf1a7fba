#pragma once

#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// A node or level of any mode: its drill, its stadium and its texts.
struct BaseCareerDefinition : BaseDatabaseDefinition {
    static void Describe(Type<BaseCareerDefinition>& type);
    virtual ~BaseCareerDefinition() = default;

    int pratciseId = 0;  ///< drill id; below 1: none
    std::string title;   ///< a text key if `isLocalized`
    bool isLocalized = false;
    int stadiumId = 0;        ///< 0: the default stadium
    bool isAdvanced = false;  ///< a harder version, if the drill has one

    virtual std::string LocalizedTitle() const { return {}; }
    virtual std::string LocalizedLongDescription() const { return {}; }
    virtual std::string LocalizedLongDescriptionSwipe() const { return {}; }
};

/// What the ranks of a challenge are based on.
enum class LevelChallengeType { Unknown, Time, Score, Attempts };
/// Bit flags for the counters that a level shows. Goals: its objectives are goals.
enum class LevelChallengeTypeFlag { None = 0, Time = 1, Score = 2, Objectives = 4, Attempts = 8, Goals = 16 };

/// The requirement for one star.
struct LevelChallengeRank {
    static void Describe(Type<LevelChallengeRank>& type);
    int reward = 0;        ///< points for reaching it; 0: the default for this rank
    int threshold = 0;     ///< seconds, points, attempts or objectives
    int altThreshold = 0;  ///< for swipe controls; 0: the same

    int Threshold() const;
};

/// A level that is rated with stars.
struct BaseChallengeDefinition : BaseCareerDefinition {
    static void Describe(Type<BaseChallengeDefinition>& type);

    LevelChallengeType type = LevelChallengeType::Unknown;
    LevelChallengeTypeFlag typeFlag = LevelChallengeTypeFlag::None;
    int numObjectives = 0;                  ///< 0: none
    int numAttempts = 0;                    ///< 0: unlimited
    std::vector<LevelChallengeRank> ranks;  ///< lowest first

    /// True for a training level reused by another mode. Its ranks are based on attempts.
    virtual bool ReplaysTraining() const { return false; }
    int NumRanks() const { return int(ranks.size()); }
    const LevelChallengeRank* GetRank(int index) const;
    /// Whether the level has all of these counters.
    bool HasType(LevelChallengeTypeFlag flag) const { return (int(typeFlag) & int(flag)) == int(flag); }

    /// GetRankScore returns the points for a rank, GetRankByScore the number of stars for stored points.
    int GetRankScore(int rank) const;
    int GetRankByScore(int score) const;
    /// The default points for a rank.
    static int GetBaseReward(int rank);
    static constexpr int FailBaseReward = 10;
};

}  // namespace Corvane::KeldarFootball
