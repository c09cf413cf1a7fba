#include "game/debug/walks/DrawnMatch.h"

#include "game/catalogue/AutoPlay.h"
#include "game/foundation/app/GameInfo.h"
#include "game/foundation/app/Utils.h"
#include "game/foundation/saves/SaveTogether.h"

namespace Corvane::KeldarFootball {

MatchReport DrawMatch() {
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
    Utils::AutoPlayGame(info.homeTeamId, info.awayTeamId, report.goals.home, report.goals.away);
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

}  // namespace Corvane::KeldarFootball
