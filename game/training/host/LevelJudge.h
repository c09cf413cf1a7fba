#pragma once

#include "game/catalogue/modes/Levels.h"

namespace Corvane::KeldarFootball {

/// What a level's script says about a try.
struct LevelReport {
    bool isSuccess = false;
    float value = 0;            ///< what the ranks of a challenge judge
    bool isCheckpoint = false;  ///< only a step on the way
    bool isForced = false;      ///< ends a challenge: won, or without any rank
};

/// What follows from it.
struct LevelRuling {
    enum class Next { PlayOn, NextTry, Won, Lost };
    Next next = Next::NextTry;
    bool isSuccess = false;  ///< as the player hears it
    bool hasBanner = true;
    bool counts = false;        ///< the banner says how many of how many
    bool losesStars = false;    ///< of those that show
    int value = 0;              ///< of a challenge: what its ranks judge
    int reward = 0, stars = 0;  ///< of a challenge that is won

    bool IsOver() const { return next == Next::Won || next == Next::Lost; }
};

/// Counts the tries of a level and judges them. A practice needs a number of successes within a number of tries; a
/// challenge is worth as many stars as it reaches ranks.
class LevelJudge {
public:
    int attempts = 1;  ///< with the one that runs
    int objectives = 0;
    int score = 0;
    float time = 0;  ///< seconds; of a challenge in time those that are left
    int allObjectives = 0, allAttempts = 0;

    void BeginPractice(int neededObjectives, int allowedAttempts);
    void BeginChallenge(const BaseChallengeDefinition& level);
    void Reset();

    const BaseChallengeDefinition* Challenge() const { return challenge; }
    /// Objectives are goals.
    bool CountsGoals() const { return challenge && challenge->HasType(LevelChallengeTypeFlag::Goals); }
    int Failures() const { return attempts - objectives; }

    LevelRuling Judge(const LevelReport& report);
    /// The stars that a challenge is worth at the moment; none for levels without stars.
    std::optional<int> LiveStars() const;

private:
    LevelRuling JudgePractice(bool isSuccess);
    bool Ends(const LevelReport& report);
    bool EndsAtCheckpoint(bool isSuccess);
    bool EndsWithTry(bool isSuccess);
    bool MissesAllRanks(const LevelReport& report);
    int JudgedValue(float value) const;
    int RanksReached(int value, bool isSuccess) const;
    bool IsTooLate() const;

    /// The try that ends the level if all that are still to come succeed.
    int EarliestEnd() const;

    const BaseChallengeDefinition* challenge = nullptr;
    int decided = 0;  ///< the last try that has ended
};

}  // namespace Corvane::KeldarFootball
