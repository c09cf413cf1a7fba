#include "game/debug/walks/DrawnMatch.h"

#include "game/catalogue/AutoPlay.h"
#include "game/foundation/app/GameInfo.h"
#include "game/foundation/app/Utils.h"
#include "game/foundation/saves/SaveTogether.h"
#include "game/training/host/LevelMode.h"

namespace Corvane::KeldarFootball {

MatchReport DrawMatch(std::optional<bool> isWon) {
    const GameInfo& info = GameInfo::Instance();
    MatchMode& mode = MatchMode::Find(info.gameType);
    MatchPlan plan{.homeTeamId = info.homeTeamId, .awayTeamId = info.awayTeamId};
    mode.SetUp(plan);
    MatchReport report;
    report.type = info.gameType;
    report.round = info.round;
    report.stage = info.stage;
    report.pratciseId = info.pratciseId;
    report.homeTeamId = info.homeTeamId;
    report.awayTeamId = info.awayTeamId;
    report.human = info.homeTeamIsPc ? TeamSide::Home : TeamSide::Away;
    report.firstLeg = plan.firstLeg;
    do {
        Utils::AutoPlayGame(plan.homeTeamId, plan.awayTeamId, report.goals.home, report.goals.away);
    } while (isWon && *isWon != (report.Mine(report.goals) > report.Theirs(report.goals)));
    if (mode.After({.goals = report.goals, .firstLeg = plan.firstLeg, .wasExtraTime = true}) == TieBreak::Penalties) {
        Goals kicks;
        while (kicks.IsLevel()) kicks = {Utils::RandomPenaltyScore(), Utils::RandomPenaltyScore()};
        report.penalties = kicks;
    }
    const SaveTogether together;
    MatchBreak end;
    mode.Report(report, end);
    return report;
}

void DrawLevel(int stars) {
    const GameInfo& info = GameInfo::Instance();
    LevelMode& mode = LevelMode::Find(info.gameType, info.pratciseId);
    LevelOutcome outcome{.type = info.gameType, .level = mode.Find(info.pratciseId), .isWon = stars > 0};
    const auto* challenge = dynamic_cast<const BaseChallengeDefinition*>(outcome.level);
    if (challenge && stars > 0) outcome.reward = challenge->GetRankScore(stars - 1);
    const SaveTogether together;
    if (outcome.level && (challenge || outcome.isWon)) mode.Complete(outcome);
}

}  // namespace Corvane::KeldarFootball
