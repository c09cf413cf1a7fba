#pragma once

#include "game/catalogue/modes/Levels.h"

namespace Corvane::KeldarFootball {

/// The result of an attempt, as reported by the level's script.
struct AttemptReport {
    bool isSuccess = false;
    float rankedValue = 0;      ///< the value that a challenge's ranks are based on: seconds, points or attempts
    bool isCheckpoint = false;  ///< an intermediate step, not the end of the attempt
    bool isForced = false;      ///< the level is rated immediately after a success; a failure gives no stars
};

/// LevelJudge's decision about an AttemptReport.
struct AttemptResult {
    enum class NextStep { Continue, NextAttempt, Won, Lost };
    NextStep nextStep = NextStep::NextAttempt;
    bool isSuccess = false;  ///< as shown to the player; also false if no rank was reached
    bool shouldShowBanner = true;
    bool shouldShowObjectiveCount = false;  ///< the banner shows the number of completed objectives
    bool shouldClearStars = false;          ///< turns off the stars on the screen
    int rankedValue = 0;                    ///< in a challenge: the value that the ranks are based on
    int reward = 0, stars = 0;              ///< for a challenge that was won

    bool IsOver() const { return nextStep == NextStep::Won || nextStep == NextStep::Lost; }
};

/// Counts and rates the attempts at a level. Practice levels require a number of successes within a limited number of
/// attempts. Challenges give one star for each rank reached.
class LevelJudge {
public:
    int currentAttempt = 1;
    int completedObjectives = 0;
    int score = 0, lastAnnouncedScore = 0;  ///< current points, and points at the last success banner
    float time = 0;                         ///< in seconds; in a timed challenge, the time left
    int requiredObjectives = 0, maxAttempts = 0;

    void BeginPractice(int newRequiredObjectives, int newMaxAttempts);
    void BeginChallenge(const BaseChallengeDefinition& level);
    void Reset();

    const BaseChallengeDefinition* Challenge() const { return challenge; }
    /// Whether the objectives are goals.
    bool IsGoalChallenge() const { return challenge && challenge->HasType(LevelChallengeTypeFlag::Goals); }
    int FailureCount() const { return currentAttempt - completedObjectives; }

    AttemptResult EvaluateAttempt(const AttemptReport& report);
    /// The number of stars that the challenge would award if it ended now, or nullopt for levels without stars.
    std::optional<int> CurrentStars() const;

private:
    AttemptResult EvaluatePracticeAttempt(bool isSuccess);
    /// Updates the counters after an attempt or checkpoint. Returns true if the result has to be rated now.
    bool UpdateCountersAndCheckEnd(const AttemptReport& report);
    bool CountCheckpointAndCheckEnd(bool isSuccess);
    bool CountAttemptAndCheckEnd(bool isSuccess);
    bool CheckAllRanksMissed(const AttemptReport& report);
    int RankedValue(float value) const;
    int CountReachedRanks(int value, bool isSuccess) const;
    bool HasTooFewAttemptsLeft() const;

    /// The number of the attempt in which the player would complete the level if all remaining attempts succeeded.
    int BestPossibleAttemptCount() const;

    const BaseChallengeDefinition* challenge = nullptr;
    int lastEndedAttempt = 0;  ///< 0 if no attempt has ended yet
};

}  // namespace Corvane::KeldarFootball
