#include "game/match/director/Scorers.h"

#include "game/catalogue/PlayerDatabase.h"
#include "game/modes/Tally.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

GoalNotice Scorers::Credit(Team& scoring, SoccerPlayer* goalScorer, bool ownGoal) {
    constexpr int kHattrick = 3;
    const auto& players = Database::Get<PlayerDatabase>();
    GoalNotice notice{
        .scorer = goalScorer, .side = scoring.teamSide, .isOwnGoal = ownGoal, .isShootout = stage.isPenaltyShootout};
    if (!goalScorer) return notice;
    notice.player = goalScorer->PlayerDef();
    MatchReport::Footballer& footballer = men[goalScorer];
    notice.goals = ownGoal ? ++footballer.ownGoals : ++footballer.goals;
    if (ownGoal) return notice;
    const bool isHattrick = notice.goals % kHattrick == 0;  // a penalty in a shoot-out may complete one, too
    if (isHattrick && stage.IsInHumanTeam(goalScorer)) Tally::UpdateQuest(Core::QuestHattricks);
    if (stage.isPenaltyShootout) return notice;
    if (stage.IsInHumanTeam(goalScorer)) CountForHuman();
    const int assisterId = BallController::Instance()->AssisterId();
    const SoccerPlayer* assister = assisterId > 0 && !isHattrick ? scoring.GetPlayerByID(assisterId) : nullptr;
    if (!assister || assister == goalScorer) return notice;
    ++men[assister].assists;
    notice.assister = players.GetTeamPlayerById(assisterId, scoring.id);
    return notice;
}

void Scorers::CountForHuman() {
    Tally::UpdateAchiev(Core::AchievementGeneralGoalsId);
    if (stage.mode->type == GameType::QuickMatch) Tally::UpdateQuest(Core::QuestQuickMatchGoals);
    Tally::UpdateAchiev(stage.mode->goals);
}

MatchReport::Footballer Scorers::Of(const SoccerPlayer& player) const {
    const auto found = men.find(&player);
    return found == men.end() ? MatchReport::Footballer() : found->second;
}

}  // namespace Corvane::KeldarFootball
