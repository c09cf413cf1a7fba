// Part of Director: the result, and the counters for achievements and quests.

#include "game/foundation/app/GameInfo.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/match/director/Director.h"
#include "game/modes/ProgressEvents.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

// ---- Counters during play ----

void Director::StatUpdated(TeamSide side, GameStatType type, bool complete) {
    struct Counter {
        GameStatType type;
        int achievement, quest;
    };
    static constexpr Counter kCounters[] = {
        {GameStatType::Pass, Core::AchievementGeneralPassesId, Core::QuestPasses},
        {GameStatType::Tackle, Core::AchievementGeneralTacklesId, Core::QuestTackles},
        {GameStatType::SlideTackle, Core::AchievementGeneralSlidesId, Core::QuestSlides},
        {GameStatType::Trick, Core::AchievementGeneralTrickPlayersId, Core::QuestTricks},
        {GameStatType::Aut, Core::AchievementGeneralThrowInsId, 0},
        {GameStatType::Corner, Core::AchievementGeneralCornerKicksId, 0},
    };
    const bool isPlayersTeam = side == teamA->teamSide && teamA->isPlayerControlled;
    const auto* counter = std::ranges::find(kCounters, type, &Counter::type);
    if (!complete || !isPlayersTeam || counter == std::end(kCounters)) return;
    if (type == GameStatType::Pass && gameState != GameState::Match) return;
    ProgressEvents::UpdateAchiev(counter->achievement);
    if (counter->quest) ProgressEvents::UpdateQuest(counter->quest);
}

void Director::StatUpdatedF(GameStatType type, float value) {
    constexpr float kEpsilon = 0.0001f;
    const float metres = value * Core::MetersToPixels;
    if (type != GameStatType::Distance || matchMode->gameType == GameType::Pratcise || metres <= kEpsilon) return;
    ProgressEvents::UpdateAchiev(Core::AchievementGeneralDistanceId, metres);
    ProgressEvents::UpdateQuest(Core::QuestDistance, 0, 0, metres);
}

// ---- The result ----

MatchReport Director::CreateReport() const {
    const GameInfo& info = GameInfo::Instance();
    MatchReport report{
        .gameType = info.gameType,
        .round = info.round,
        .stage = info.stage,
        .mapNodeId = info.pratciseId,
        .homeTeamId = config.homeTeamId,
        .awayTeamId = config.awayTeamId,
        .playerSide = teamA->teamSide,
        .stadiumId = config.stadiumId,
        .weather = weatherType,
        .lengthSetting = config.lengthSetting,
        .specialMode = info.specialMode,
        .scoreWithoutShootout = isPenaltyShootout ? score.scoreBeforeTieBreak.value_or(Score()) : score.goals,
        .firstLegScore = score.firstLegScore};
    if (isPenaltyShootout) report.shootoutScore = score.goals;
    for (const TeamSide side : {TeamSide::Home, TeamSide::Away}) {
        report.teamStats[size_t(side)] = stats->CreateSummary(side);
        for (const SoccerPlayer* player : TeamOf(side).Players()) {
            if (!player || !player->PlayerDef()) continue;
            MatchReport::Footballer footballer = scorerStats.StatsOf(*player);
            footballer.id = player->ID();
            footballer.side = side;
            footballer.role = player->PositionType();
            report.footballers.push_back(footballer);
        }
    }
    return report;
}

/// Reports the result to the game mode. Everything that is saved with it, such as achievements and quests, is written
/// in a single transaction.
MatchReport Director::ReportResult(PeriodSummary& summary) {
    const MatchReport report = CreateReport();
    const Score aggregate = report.AggregateScore();
    summary.outcome = OutcomeOf(report.PlayerGoals(aggregate), report.OpponentGoals(aggregate));
    {
        SaveTransaction transaction;
        matchMode->RecordResult(report, summary);
        UpdateCommonAchievements(report);
    }
    SendAnalytics(matchMode->IsSuccess(summary.outcome) ? AnalyticsGameState::Complete : AnalyticsGameState::Fail,
                  report.FinalScore());
    return report;
}

void Director::SendAnalytics(AnalyticsGameState state, Score goals) const {
    const GameInfo& info = GameInfo::Instance();
    if (info.gameType == GameType::Unknown) return;
    const int league = matchMode->PlayerLeagueId();
    const int minute = state == AnalyticsGameState::Quit ? clock->GameMinutes() : -1;
    AnalyticsController::LogMatch(StoredSettings::Swipe(), info.gameType, state, goals.GoalsOf(teamA->teamSide),
                                  goals.GoalsOf(teamB->teamSide), minute, league, league > 0 ? info.round : 0,
                                  info.gameType == GameType::Pratcise ? 0 : info.pratciseId);
}

}  // namespace Corvane::KeldarFootball
