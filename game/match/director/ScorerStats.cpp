#include "game/match/director/ScorerStats.h"

#include "game/catalogue/PlayerDatabase.h"
#include "game/modes/ProgressEvents.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

GoalReport ScorerStats::CreditGoal(Team& scoringTeam, SoccerPlayer* goalScorer, bool ownGoal) {
    constexpr int kHattrick = 3;
    const auto& players = Database::Get<PlayerDatabase>();
    GoalReport report{.scorer = goalScorer,
                      .scoringSide = scoringTeam.teamSide,
                      .isOwnGoal = ownGoal,
                      .isShootout = stage.isPenaltyShootout};
    if (!goalScorer) return report;
    report.scorerDefinition = goalScorer->PlayerDef();
    MatchReport::Footballer& footballer = statsByPlayer[goalScorer];
    report.scorerGoalCount = ownGoal ? ++footballer.ownGoals : ++footballer.goals;
    if (ownGoal) return report;
    const bool isHattrick =
        report.scorerGoalCount % kHattrick == 0;  // a penalty in a shoot-out can also complete a hat-trick
    if (isHattrick && stage.IsInHumanTeam(goalScorer)) ProgressEvents::UpdateQuest(Core::QuestHattricks);
    if (stage.isPenaltyShootout) return report;
    if (stage.IsInHumanTeam(goalScorer)) UpdateAchievements();
    const int assisterId = BallController::Instance()->AssisterId();
    const SoccerPlayer* assister = assisterId > 0 && !isHattrick ? scoringTeam.GetPlayerByID(assisterId) : nullptr;
    if (!assister || assister == goalScorer) return report;
    ++statsByPlayer[assister].assists;
    report.assisterDefinition = players.GetTeamPlayerById(assisterId, scoringTeam.id);
    return report;
}

void ScorerStats::UpdateAchievements() {
    ProgressEvents::UpdateAchiev(Core::AchievementGeneralGoalsId);
    if (stage.matchMode->gameType == GameType::QuickMatch) ProgressEvents::UpdateQuest(Core::QuestQuickMatchGoals);
    ProgressEvents::UpdateAchiev(stage.matchMode->goalsAchievementId);
}

MatchReport::Footballer ScorerStats::StatsOf(const SoccerPlayer& player) const {
    const auto found = statsByPlayer.find(&player);
    return found == statsByPlayer.end() ? MatchReport::Footballer() : found->second;
}

}  // namespace Corvane::KeldarFootball
