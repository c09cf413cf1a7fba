#include "game/match/director/Scorers.h"

#include "game/catalogue/PlayerDatabase.h"
#include "game/modes/ProgressEvents.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

GoalNotice Scorers::Credit(Team& scoring, SoccerPlayer* goalScorer, bool ownGoal) {
    constexpr int kHattrick = 3;
    const auto& players = Database::Get<PlayerDatabase>();
    GoalNotice notice{
        .scorer = goalScorer, .side = scoring.teamSide, .isOwnGoal = ownGoal, .isShootout = stage.isPenaltyShootout};
    if (!goalScorer) return notice;
    notice.scorerDefinition = goalScorer->PlayerDef();
    MatchReport::Footballer& footballer = statsByPlayer[goalScorer];
    notice.goals = ownGoal ? ++footballer.ownGoals : ++footballer.goals;
    if (ownGoal) return notice;
    const bool isHattrick = notice.goals % kHattrick == 0;  // a penalty in a shoot-out can also complete a hat-trick
    if (isHattrick && stage.IsInHumanTeam(goalScorer)) ProgressEvents::UpdateQuest(Core::QuestHattricks);
    if (stage.isPenaltyShootout) return notice;
    if (stage.IsInHumanTeam(goalScorer)) UpdateAchievements();
    const int assisterId = BallController::Instance()->AssisterId();
    const SoccerPlayer* assister = assisterId > 0 && !isHattrick ? scoring.GetPlayerByID(assisterId) : nullptr;
    if (!assister || assister == goalScorer) return notice;
    ++statsByPlayer[assister].assists;
    notice.assisterDefinition = players.GetTeamPlayerById(assisterId, scoring.id);
    return notice;
}

void Scorers::UpdateAchievements() {
    ProgressEvents::UpdateAchiev(Core::AchievementGeneralGoalsId);
    if (stage.mode->type == GameType::QuickMatch) ProgressEvents::UpdateQuest(Core::QuestQuickMatchGoals);
    ProgressEvents::UpdateAchiev(stage.mode->goalsAchievementId);
}

MatchReport::Footballer Scorers::StatsOf(const SoccerPlayer& player) const {
    const auto found = statsByPlayer.find(&player);
    return found == statsByPlayer.end() ? MatchReport::Footballer() : found->second;
}

}  // namespace Corvane::KeldarFootball
