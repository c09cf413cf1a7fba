#include "game/training/host/LevelJudge.h"

namespace Corvane::KeldarFootball {

using Next = AttemptRuling::NextStep;

void LevelJudge::BeginPractice(int neededObjectives, int allowedAttempts) {
    challenge = nullptr;
    allObjectives = neededObjectives;
    allAttempts = allowedAttempts;
    Reset();
}

void LevelJudge::BeginChallenge(const BaseChallengeDefinition& level) {
    challenge = &level;
    allObjectives = level.numObjectives;
    allAttempts = level.numAttempts;
    Reset();
}

void LevelJudge::Reset() {
    attempts = 1;
    objectives = score = scoreAtLastBanner = lastEndedAttempt = 0;
    time = 0;
}

/// Whether too few attempts remain to complete all objectives.
bool LevelJudge::IsUnwinnable() const { return allAttempts > 0 && allAttempts - attempts < allObjectives - objectives; }

// ---- Practice ----

AttemptRuling LevelJudge::JudgePractice(bool isSuccess) {
    if (isSuccess) ++objectives;
    const bool isWon = isSuccess && objectives == allObjectives;
    const bool isLast = attempts == allAttempts || (!isSuccess && IsUnwinnable());
    return {.nextStep = isWon    ? Next::Won
                        : isLast ? Next::Lost
                                 : Next::NextAttempt,
            .isSuccess = isSuccess,
            .shouldShowObjectiveCount = true};
}

// ---- Challenges ----

AttemptRuling LevelJudge::Judge(const AttemptReport& report) {
    if (!challenge) return JudgePractice(report.isSuccess);
    if (!report.isSuccess || !report.isCheckpoint) lastEndedAttempt = attempts;
    const bool isForcedLoss = report.isForced && !report.isSuccess;
    AttemptRuling result{
        .nextStep = report.isSuccess && report.isCheckpoint ? Next::Continue : Next::NextAttempt,
        .isSuccess = report.isSuccess,
        .shouldShowBanner = !report.isCheckpoint,
        .shouldShowObjectiveCount = challenge->type == LevelChallengeType::Attempts && allObjectives > 0,
        .shouldClearStars = isForcedLoss};
    const bool ends = UpdateCounters(report);
    result.rankedValue = RankedValue(report.rankedValue);
    if (!ends) return result;

    result.shouldClearStars = HasMissedAllRanks(report);
    const int reachedRanks = result.shouldClearStars ? 0 : CountReachedRanks(result.rankedValue, report.isSuccess);
    const bool isByAttempts = challenge->type == LevelChallengeType::Attempts;
    if (reachedRanks == 0) {
        result.isSuccess = false;
        result.nextStep = !isByAttempts && allAttempts > 0 && attempts != allAttempts ? Next::NextAttempt : Next::Lost;
        result.shouldClearStars |= result.nextStep == Next::Lost;
        return result;
    }
    const bool isTimedStep = challenge->type == LevelChallengeType::Time && report.isCheckpoint;
    if (!isByAttempts && allObjectives > 0 && !isTimedStep) {
        if (challenge->type != LevelChallengeType::Score) ++objectives;
        if (objectives != allObjectives) return result;
    }
    const int reward = challenge->GetRank(reachedRanks - 1)->reward;
    return {.nextStep = Next::Won,
            .isSuccess = true,
            .shouldShowObjectiveCount = result.shouldShowObjectiveCount,
            .rankedValue = result.rankedValue,
            .reward = reward > 0 ? reward : BaseChallengeDefinition::GetBaseReward(reachedRanks - 1),
            .stars = reachedRanks};
}

bool LevelJudge::UpdateCounters(const AttemptReport& report) {
    const bool ends = report.isCheckpoint ? CountCheckpoint(report.isSuccess) : CountAttempt(report.isSuccess);
    return ends || (report.isForced && report.isSuccess);
}

bool LevelJudge::CountCheckpoint(bool isSuccess) {
    if (allObjectives > 0) return isSuccess && ++objectives == allObjectives;
    if (allAttempts == 0) return false;
    if (attempts == allAttempts) return true;
    ++attempts;
    return false;
}

bool LevelJudge::CountAttempt(bool isSuccess) {
    const bool isLast = allAttempts > 0 && attempts == allAttempts;
    switch (challenge->type) {
        case LevelChallengeType::Attempts:
            if (isSuccess) ++objectives;
            if (allObjectives > 0) return isLast || objectives == allObjectives || IsUnwinnable();
            return isLast || (isSuccess && !CountsGoals());
        case LevelChallengeType::Score:
            return allObjectives > 0 || allAttempts == 0 || isLast;
        default:
            return true;
    }
}

bool LevelJudge::HasMissedAllRanks(const AttemptReport& report) {
    if (report.isForced && !report.isSuccess) return true;
    switch (challenge->type) {
        case LevelChallengeType::Attempts:
            if (allObjectives > 0) return objectives != allObjectives;
            return allAttempts > 0 && !CountsGoals() && !report.isCheckpoint && !report.isSuccess;
        case LevelChallengeType::Score:
            if (allObjectives == 0) return false;
            if (report.isSuccess && !report.isCheckpoint) ++objectives;
            return objectives != allObjectives;
        default:
            return false;
    }
}

int LevelJudge::RankedValue(float value) const {
    if (CountsGoals()) return objectives;
    using Flag = LevelChallengeTypeFlag;
    const bool isByAttempts = challenge->HasType(Flag::Attempts) && challenge->HasType(Flag::Objectives);
    return isByAttempts && challenge->ReplaysTraining() ? attempts : int(value);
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

int LevelJudge::EarliestFinalAttempt() const {
    if (allObjectives <= 0) return attempts;
    const int endedAttempts = lastEndedAttempt == attempts ? attempts : attempts - 1;
    return endedAttempts + allObjectives - objectives;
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
            return CountReachedRanks(CountsGoals() ? objectives : EarliestFinalAttempt(), true);
        default:
            return {};
    }
}

}  // namespace Corvane::KeldarFootball
