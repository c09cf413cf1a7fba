// How attempts are counted, and how many stars a challenge earns.

#include <gtest/gtest.h>

#include "game/training/host/LevelJudge.h"

namespace Corvane::KeldarFootball {

namespace {

using Next = AttemptResult::NextStep;
using Kind = LevelChallengeType;
using Flag = LevelChallengeTypeFlag;

/// Plays attempts, '+' or '-' for success or failure, until the level is over.
Next Play(LevelJudge& scoring, std::string_view tries) {
    Next next = Next::NextAttempt;
    for (const char& each : tries) {
        EXPECT_EQ(next, Next::NextAttempt) << "try " << scoring.currentAttempt;
        if (&each != tries.data()) ++scoring.currentAttempt;
        next = scoring.EvaluateAttempt({.isSuccess = each == '+'}).nextStep;
    }
    return next;
}

TEST(LevelJudge, PracticeNeedsAllObjectivesWithinItsAttempts) {
    struct Case {
        std::string_view tries;
        Next end;
    };
    constexpr Case kCases[] = {
        {"+++", Next::Won},        {"-------", Next::NextAttempt},
        {"--------", Next::Lost},  {"++-------", Next::NextAttempt},
        {"++-------+", Next::Won}, {"++--------", Next::Lost},
        {"-------+++", Next::Won},
    };
    for (const Case& one : kCases) {
        LevelJudge scoring;
        scoring.BeginPractice(3, 10);
        EXPECT_EQ(Play(scoring, one.tries), one.end) << one.tries;
    }
}

struct Challenge : BaseChallengeDefinition {
    Challenge(Kind judged, std::vector<int> thresholds, int objectives = 0, int attempts = 0, Flag flags = Flag::None) {
        type = judged;
        typeFlag = flags;
        numObjectives = objectives;
        numAttempts = attempts;
        for (const int threshold : thresholds) ranks.push_back({.threshold = threshold});
    }
    bool IsReusedTrainingLevel() const override { return replays; }
    bool replays = false;
};

TEST(LevelJudge, RanksDependOnTheirThresholds) {
    struct Case {
        Kind type;
        std::vector<int> thresholds;
        AttemptReport report;
        int stars;
    };
    const Case kCases[] = {
        {Kind::Score, {10, 20, 30}, {.isSuccess = true, .rankedValue = 25.9f}, 2},
        {Kind::Score, {10, 20, 30}, {.isSuccess = false, .rankedValue = 30}, 3},
        {Kind::Score, {10, 20, 30}, {.isSuccess = true, .rankedValue = 9}, 0},
        {Kind::Score, {10, 20, 30}, {.isSuccess = false, .rankedValue = 30, .isForced = true}, 0},
        {Kind::Time, {60, 45, 30}, {.isSuccess = true, .rankedValue = 40}, 2},
        {Kind::Time, {60, 45, 30}, {.isSuccess = false, .rankedValue = 40}, 0},
        {Kind::Attempts, {3, 2, 1}, {.isSuccess = true, .rankedValue = 2}, 2},
        {Kind::Attempts, {1, 2, 3}, {.isSuccess = true, .rankedValue = 2}, 2},
        {Kind::Attempts, {9, 8}, {.isSuccess = true, .rankedValue = 1}, 2},
    };
    for (const Case& one : kCases) {
        const Challenge level(one.type, one.thresholds);
        LevelJudge scoring;
        scoring.BeginChallenge(level);
        const AttemptResult result = scoring.EvaluateAttempt(one.report);
        SCOPED_TRACE(testing::Message() << int(one.type) << " value " << one.report.rankedValue);
        EXPECT_EQ(result.stars, one.stars);
        EXPECT_EQ(result.nextStep, one.stars ? Next::Won : Next::Lost);
        EXPECT_EQ(result.shouldClearStars, !one.stars);
        EXPECT_EQ(result.reward, 80 * one.stars);
    }
}

TEST(LevelJudge, CheckpointsDoNotStopPlay) {
    const Challenge level(Kind::Time, {60, 45, 30}, 2);
    LevelJudge scoring;
    scoring.BeginChallenge(level);
    EXPECT_EQ(scoring.EvaluateAttempt({.isSuccess = true, .rankedValue = 10, .isCheckpoint = true}).nextStep,
              Next::Continue);
    const AttemptResult last = scoring.EvaluateAttempt({.isSuccess = true, .rankedValue = 50, .isCheckpoint = true});
    EXPECT_EQ(last.nextStep, Next::Won);
    EXPECT_EQ(last.stars, 1);
}

TEST(LevelJudge, StarIsLitUntilItsSecondHasPassed) {
    const Challenge level(Kind::Time, {60, 45, 30});
    LevelJudge scoring;
    scoring.BeginChallenge(level);
    scoring.time = 29.5f;  // of 60 seconds
    EXPECT_EQ(scoring.CurrentStars(), 3);
    EXPECT_EQ(scoring.EvaluateAttempt({.isSuccess = true, .rankedValue = 30.5f}).stars, 3);
}

TEST(LevelJudge, JudgesGoalsAndReplayedTraining) {
    const Challenge goals(Kind::Attempts, {1, 2, 3}, 0, 3, Flag::Goals);
    LevelJudge scoring;
    scoring.BeginChallenge(goals);
    EXPECT_EQ(Play(scoring, "+-"), Next::NextAttempt);
    EXPECT_EQ(scoring.CurrentStars(), 1);
    ++scoring.currentAttempt;
    EXPECT_EQ(scoring.EvaluateAttempt({.isSuccess = true}).stars, 2);

    Challenge training(Kind::Attempts, {6, 5, 4}, 3, 10, Flag(int(Flag::Attempts) | int(Flag::Objectives)));
    training.replays = true;
    scoring.BeginChallenge(training);
    EXPECT_EQ(scoring.CurrentStars(), 3);
    EXPECT_EQ(Play(scoring, "+-+-"), Next::NextAttempt);
    EXPECT_EQ(scoring.CurrentStars(), 2) << "the level cannot end before the fifth try";
    ++scoring.currentAttempt;
    EXPECT_EQ(scoring.CurrentStars(), 2);
    EXPECT_EQ(scoring.EvaluateAttempt({.isSuccess = true}).stars, 2);
}

}  // namespace

}  // namespace Corvane::KeldarFootball
