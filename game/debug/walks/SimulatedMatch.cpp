#include "game/debug/walks/SimulatedMatch.h"

#include "game/catalogue/AutoPlay.h"
#include "game/foundation/app/GameInfo.h"
#include "game/foundation/app/Utils.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/training/host/LevelMode.h"

namespace Corvane::KeldarFootball {

namespace {

/// The next match as configured in GameInfo, and the report that will contain its result.
struct UnplayedMatch {
    MatchMode& mode;
    MatchReport report;
};

UnplayedMatch NextUnplayedMatch() {
    const GameInfo& info = GameInfo::Instance();
    MatchMode& mode = MatchMode::Get(info.gameType);
    MatchConfig config{.homeTeamId = info.homeTeamId, .awayTeamId = info.awayTeamId};
    mode.PrepareMatch(config);
    return {mode,
            {.gameType = info.gameType,
             .round = info.round,
             .stage = info.stage,
             .mapNodeId = info.pratciseId,
             .homeTeamId = config.homeTeamId,
             .awayTeamId = config.awayTeamId,
             .playerSide = info.homeTeamIsPc ? TeamSide::Home : TeamSide::Away,
             .firstLegScore = config.firstLegScore}};
}

void ReportUnplayed(UnplayedMatch& match) {
    MatchReport& report = match.report;
    const MatchScore score{
        .goals = report.scoreWithoutShootout, .firstLegScore = report.firstLegScore, .hasExtraTimeStarted = true};
    if (match.mode.DecideTieBreak(score) == TieBreak::Penalties) {
        Score kicks;
        while (kicks.IsTied()) kicks = {Utils::RandomPenaltyScore(), Utils::RandomPenaltyScore()};
        report.shootoutScore = kicks;
    }
    PeriodSummary end;
    match.mode.RecordResult(report, end);
}

}  // namespace

MatchReport SimulateMatch(std::optional<bool> isWon) {
    UnplayedMatch next = NextUnplayedMatch();
    MatchReport& report = next.report;
    do {
        Utils::AutoPlayGame(report.homeTeamId, report.awayTeamId, report.scoreWithoutShootout.home,
                            report.scoreWithoutShootout.away);
    } while (isWon && *isWon != (report.PlayerGoals(report.scoreWithoutShootout) >
                                 report.OpponentGoals(report.scoreWithoutShootout)));
    const SaveTransaction together;
    ReportUnplayed(next);
    return report;
}

MatchReport CompleteMatch(Score goals) {
    UnplayedMatch next = NextUnplayedMatch();
    next.report.scoreWithoutShootout = goals;
    const SaveTransaction together;
    ReportUnplayed(next);
    UpdateCommonAchievements(next.report);
    return next.report;
}

void SimulateLevel(int stars) {
    const GameInfo& info = GameInfo::Instance();
    LevelMode& mode = LevelMode::Find(info.gameType, info.pratciseId);
    LevelOutcome outcome{.gameType = info.gameType, .level = mode.FindLevel(info.pratciseId), .isWon = stars > 0};
    const auto* challenge = dynamic_cast<const BaseChallengeDefinition*>(outcome.level);
    if (challenge && stars > 0) outcome.reward = challenge->GetRankScore(stars - 1);
    const SaveTransaction together;
    if (outcome.level && (challenge || outcome.isWon)) mode.SaveResult(outcome);
}

}  // namespace Corvane::KeldarFootball
