#include "game/modes/MatchMode.h"

#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/foundation/basics/Core.h"
#include "game/modes/ProgressEvents.h"

namespace Corvane::KeldarFootball {

MatchMode& MatchMode::Get(GameType type) {
    static MatchMode defaultMode;
    MatchMode* found = Registry<MatchMode>::Find([type](const MatchMode& mode) { return mode.gameType == type; });
    return found ? *found : defaultMode;
}

std::string MatchMode::TrophyTemplate() const {
    const TrophyDefinition* trophy = Database::Get<TrophyDatabase>().GetTrophyByType(gameType);
    return trophy ? trophy->matchModel.Address() : "";
}

void UpdateCommonAchievements(const MatchReport& report) {
    const Score result = report.FinalScore(), aggregate = report.AggregateScore();
    const bool isWon = OutcomeOf(report.PlayerGoals(aggregate), report.OpponentGoals(aggregate)) == MatchOutcome::Won;
    const int goals = report.PlayerGoals(result), poolIndex = ProgressEvents::CupIndexOf(report.gameType);
    if (goals > 0 && poolIndex >= 0) ProgressEvents::UpdateQuest(Core::QuestSingleMatchGoals, goals, poolIndex);
    if (isWon && report.OpponentGoals(result) == 0) ProgressEvents::UpdateQuest(Core::QuestCleanSheetMatches);
    if (report.gameType == GameType::Pratcise) return;
    if (isWon) ProgressEvents::UpdateAchiev(Core::AchievementGeneralMatchWinId);
    ProgressEvents::UpdateAchiev(Core::AchievementGeneralMatchPlayId);
}

}  // namespace Corvane::KeldarFootball
