#include "game/modes/MatchMode.h"

#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/foundation/basics/Core.h"
#include "game/modes/Tally.h"

namespace Corvane::KeldarFootball {

MatchMode& MatchMode::Find(GameType type) {
    static MatchMode defaultMode;
    MatchMode* found = Registry<MatchMode>::Find([type](const MatchMode& mode) { return mode.type == type; });
    return found ? *found : defaultMode;
}

std::string MatchMode::Trophy() const {
    const TrophyDefinition* trophy = Database::Get<TrophyDatabase>().GetTrophyByType(type);
    return trophy ? trophy->matchModel.Address() : "";
}

void CountResult(const MatchReport& report) {
    const Goals result = report.Result(), aggregate = report.AggregateResult();
    const bool isWon = OutcomeOf(report.PlayerGoals(aggregate), report.OpponentGoals(aggregate)) == MatchOutcome::Won;
    const int goals = report.PlayerGoals(result), poolIndex = Tally::NodePoolIndex(report.type);
    if (goals > 0 && poolIndex >= 0) Tally::UpdateQuest(Core::QuestSingleMatchGoals, goals, poolIndex);
    if (isWon && report.OpponentGoals(result) == 0) Tally::UpdateQuest(Core::QuestCleanSheetMatches);
    if (report.type == GameType::Pratcise) return;
    if (isWon) Tally::UpdateAchiev(Core::AchievementGeneralMatchWinId);
    Tally::UpdateAchiev(Core::AchievementGeneralMatchPlayId);
}

}  // namespace Corvane::KeldarFootball
