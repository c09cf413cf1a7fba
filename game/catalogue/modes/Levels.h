#pragma once

#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// A node or level of any mode: the drill that it plays, its stadium and its texts.
struct BaseCareerDefinition : BaseDatabaseDefinition {
    static void Describe(Type<BaseCareerDefinition>& type);
    virtual ~BaseCareerDefinition() = default;

    int pratciseId = 0;  ///< of the drill; below 1: none
    std::string title;   ///< its key, if `isLocalized`
    bool isLocalized = false;
    int stadiumId = 0;        ///< 0: the usual one
    bool isAdvanced = false;  ///< for those who know the drill: some ask for more then

    virtual std::string LocalizedTitle() const { return {}; }
    virtual std::string LocalizedLongDescription() const { return {}; }
    virtual std::string LocalizedLongDescriptionSwipe() const { return {}; }
};

/// What the ranks of a challenge judge.
enum class LevelChallengeType { Unknown, Time, Score, Attempts };
/// Bits: the counters that a level shows. With Goals its objectives count as goals.
enum class LevelChallengeTypeFlag { None = 0, Time = 1, Score = 2, Objectives = 4, Attempts = 8, Goals = 16 };

/// One star of a challenge.
struct LevelChallengeRank {
    static void Describe(Type<LevelChallengeRank>& type);
    int reward = 0;        ///< points for reaching it; 0: what its place is worth
    int threshold = 0;     ///< seconds, points, attempts or objectives
    int altThreshold = 0;  ///< for those who swipe; 0: the same

    int Threshold() const;
};

/// A level that is judged by stars.
struct BaseChallengeDefinition : BaseCareerDefinition {
    static void Describe(Type<BaseChallengeDefinition>& type);

    LevelChallengeType type = LevelChallengeType::Unknown;
    LevelChallengeTypeFlag typeFlag = LevelChallengeTypeFlag::None;
    int numObjectives = 0;                  ///< 0: none
    int numAttempts = 0;                    ///< 0: as many as he likes
    std::vector<LevelChallengeRank> ranks;  ///< lowest first

    /// Whether it is a level of the training that another mode uses. Then its ranks judge the attempts.
    virtual bool ReplaysTraining() const { return false; }
    int NumRanks() const { return int(ranks.size()); }
    const LevelChallengeRank* GetRank(int index) const;
    /// Whether the level has all of these counters.
    bool HasType(LevelChallengeTypeFlag flag) const { return (int(typeFlag) & int(flag)) == int(flag); }

    /// The points that a rank brings, and for stored points the number of stars that they stand for.
    int GetRankScore(int rank) const;
    int GetRankByScore(int score) const;
    /// What a rank brings if its record names no points.
    static int GetBaseReward(int rank);
    static constexpr int FailBaseReward = 10;
};

}  // namespace Corvane::KeldarFootball
