#include "game/training/host/LevelJudge.h"

namespace Corvane::KeldarFootball {

using Next = AttemptResult::NextStep;

void LevelJudge::BeginPractice(int newRequiredObjectives, int newMaxAttempts) {
    challenge = nullptr;
    requiredObjectives = newRequiredObjectives;
    maxAttempts = newMaxAttempts;
    Reset();
}

void LevelJudge::BeginChallenge(const BaseChallengeDefinition& level) {
    challenge = &level;
    requiredObjectives = level.numObjectives;
    maxAttempts = level.numAttempts;
    Reset();
}

void LevelJudge::Reset() {
    currentAttempt = 1;
    completedObjectives = score = lastAnnouncedScore = lastEndedAttempt = 0;
    time = 0;
}

/// Whether too few attempts remain to complete all objectives.
bool LevelJudge::HasTooFewAttemptsLeft() const {
    return maxAttempts > 0 && maxAttempts - currentAttempt < requiredObjectives - completedObjectives;
}

// ---- Practice ----

AttemptResult LevelJudge::EvaluatePracticeAttempt(bool isSuccess) {
    if (isSuccess) ++completedObjectives;
    const bool isWon = isSuccess && completedObjectives == requiredObjectives;
    const bool isLast = currentAttempt == maxAttempts || (!isSuccess && HasTooFewAttemptsLeft());
    return {.nextStep = isWon    ? Next::Won
                        : isLast ? Next::Lost
                                 : Next::NextAttempt,
            .isSuccess = isSuccess,
            .shouldShowObjectiveCount = true};
}

// ---- Challenges ----

AttemptResult LevelJudge::EvaluateAttempt(const AttemptReport& report) {
    if (!challenge) return EvaluatePracticeAttempt(report.isSuccess);
    if (!report.isSuccess || !report.isCheckpoint) lastEndedAttempt = currentAttempt;
    const bool isForcedLoss = report.isForced && !report.isSuccess;
    AttemptResult result{
        .nextStep = report.isSuccess && report.isCheckpoint ? Next::Continue : Next::NextAttempt,
        .isSuccess = report.isSuccess,
        .shouldShowBanner = !report.isCheckpoint,
        .shouldShowObjectiveCount = challenge->type == LevelChallengeType::Attempts && requiredObjectives > 0,
        .shouldClearStars = isForcedLoss};
    const bool ends = UpdateCountersAndCheckEnd(report);
    result.rankedValue = RankedValue(report.rankedValue);
    if (!ends) return result;

    result.shouldClearStars = CheckAllRanksMissed(report);
    const int reachedRanks = result.shouldClearStars ? 0 : CountReachedRanks(result.rankedValue, report.isSuccess);
    const bool isByAttempts = challenge->type == LevelChallengeType::Attempts;
    if (reachedRanks == 0) {
        result.isSuccess = false;
        result.nextStep =
            !isByAttempts && maxAttempts > 0 && currentAttempt != maxAttempts ? Next::NextAttempt : Next::Lost;
        result.shouldClearStars |= result.nextStep == Next::Lost;
        return result;
    }
    const bool isTimedStep = challenge->type == LevelChallengeType::Time && report.isCheckpoint;
    if (!isByAttempts && requiredObjectives > 0 && !isTimedStep) {
        if (challenge->type != LevelChallengeType::Score) ++completedObjectives;
        if (completedObjectives != requiredObjectives) return result;
    }
    const int reward = challenge->GetRank(reachedRanks - 1)->reward;
    return {.nextStep = Next::Won,
            .isSuccess = true,
            .shouldShowObjectiveCount = result.shouldShowObjectiveCount,
            .rankedValue = result.rankedValue,
            .reward = reward > 0 ? reward : BaseChallengeDefinition::GetBaseReward(reachedRanks - 1),
            .stars = reachedRanks};
}

bool LevelJudge::UpdateCountersAndCheckEnd(const AttemptReport& report) {
    const bool ends =
        report.isCheckpoint ? CountCheckpointAndCheckEnd(report.isSuccess) : CountAttemptAndCheckEnd(report.isSuccess);
    return ends || (report.isForced && report.isSuccess);
}

bool LevelJudge::CountCheckpointAndCheckEnd(bool isSuccess) {
    if (requiredObjectives > 0) return isSuccess && ++completedObjectives == requiredObjectives;
    if (maxAttempts == 0) return false;
    if (currentAttempt == maxAttempts) return true;
    ++currentAttempt;
    return false;
}

bool LevelJudge::CountAttemptAndCheckEnd(bool isSuccess) {
    const bool isLast = maxAttempts > 0 && currentAttempt == maxAttempts;
    switch (challenge->type) {
        case LevelChallengeType::Attempts:
            if (isSuccess) ++completedObjectives;
            if (requiredObjectives > 0)
                return isLast || completedObjectives == requiredObjectives || HasTooFewAttemptsLeft();
            return isLast || (isSuccess && !IsGoalChallenge());
        case LevelChallengeType::Score:
            return requiredObjectives > 0 || maxAttempts == 0 || isLast;
        default:
            return true;
    }
}

bool LevelJudge::CheckAllRanksMissed(const AttemptReport& report) {
    if (report.isForced && !report.isSuccess) return true;
    switch (challenge->type) {
        case LevelChallengeType::Attempts:
            if (requiredObjectives > 0) return completedObjectives != requiredObjectives;
            return maxAttempts > 0 && !IsGoalChallenge() && !report.isCheckpoint && !report.isSuccess;
        case LevelChallengeType::Score:
            if (requiredObjectives == 0) return false;
            if (report.isSuccess && !report.isCheckpoint) ++completedObjectives;
            return completedObjectives != requiredObjectives;
        default:
            return false;
    }
}

int LevelJudge::RankedValue(float value) const {
    if (IsGoalChallenge()) return completedObjectives;
    using Flag = LevelChallengeTypeFlag;
    const bool isByAttempts = challenge->HasType(Flag::Attempts) && challenge->HasType(Flag::Objectives);
    return isByAttempts && challenge->IsReusedTrainingLevel() ? currentAttempt : int(value);
}

/// The number of consecutive ranks reached with `value`, starting from the lowest rank.
int LevelJudge::CountReachedRanks(int value, bool isSuccess) const {
    const auto threshold = [this](int rank) { return challenge->GetRank(rank)->Threshold(); };
    const auto isReached = [&](int rank) {
        switch (challenge->type) {
            case LevelChallengeType::Time:
                return isSuccess && value <= threshold(rank);
            case LevelChallengeType::Attempts:
                if (challenge->NumRanks() < 3) return true;
                return threshold(0) > threshold(1) ? value <= threshold(rank) : value >= threshold(rank);
            default:
                return value >= threshold(rank);
        }
    };
    int reached = 0;
    while (reached < challenge->NumRanks() && isReached(reached)) ++reached;
    return reached;
}

int LevelJudge::BestPossibleAttemptCount() const {
    if (requiredObjectives <= 0) return currentAttempt;
    const int endedAttempts = lastEndedAttempt == currentAttempt ? currentAttempt : currentAttempt - 1;
    return endedAttempts + requiredObjectives - completedObjectives;
}

std::optional<int> LevelJudge::CurrentStars() const {
    if (!challenge) return {};
    const auto starsFor = [this](int value) { return CountReachedRanks(RankedValue(float(value)), true); };
    switch (challenge->type) {
        case LevelChallengeType::Score:
            return starsFor(score);
        case LevelChallengeType::Time:
            if (challenge->NumRanks() == 0) return {};
            return starsFor(int(float(challenge->GetRank(0)->Threshold()) - time));
        case LevelChallengeType::Attempts:
            return CountReachedRanks(IsGoalChallenge() ? completedObjectives : BestPossibleAttemptCount(), true);
        default:
            return {};
    }
}

}  // namespace Corvane::KeldarFootball
