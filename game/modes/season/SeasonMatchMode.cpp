#include "game/foundation/basics/Core.h"
#include "game/modes/MatchMode.h"
#include "game/modes/ProgressEvents.h"
#include "game/modes/season/SeasonProgress.h"

namespace Corvane::KeldarFootball {

namespace {

/// The rules of season matches, which may end in a draw.
class SeasonMatchMode final : public MatchMode {
public:
    SeasonMatchMode() { gameType = GameType::Season; }

    /// Shows the trophy before the last match.
    bool PrepareMatch(MatchConfig& config) override {
        const SeasonScheduleGame* next = Season::Load() ? SeasonSchedule::Instance().NextGame() : nullptr;
        if (next && next == &SeasonSchedule::Instance().AllGames().back()) config.trophyTemplate = TrophyTemplate();
        return true;
    }

    void RecordResult(const MatchReport& report, PeriodSummary&) override {
        const int club = report.playerSide == TeamSide::Home ? report.homeTeamId : report.awayTeamId;
        const int scored = report.PlayerGoals(report.scoreWithoutShootout),
                  conceded = report.OpponentGoals(report.scoreWithoutShootout);
        if (!Season::ContinueProgress(report.round, club, scored, conceded)) return;
        SeasonProgress& progress = SeasonProgress::Instance();
        if (TeamStats* teamStats = progress.GetStatsForTeam(club)) teamStats->AddMatch(report, report.playerSide);
        UpdateAchievements(scored > conceded, conceded == 0);
        if (SeasonSchedule::Instance().SeasonEnded() && progress.SeasonWon(club)) {
            ProgressEvents::UpdateAchiev(Core::AchievementSeasonWinId);
        }
    }

private:
    static void UpdateAchievements(bool isWon, bool isCleanSheet) {
        if (isWon) {
            if (isCleanSheet) ProgressEvents::UpdateAchiev(Core::AchievementSeasonConsecutiveCleanSheetWinsId);
            return ProgressEvents::UpdateAchiev(Core::AchievementSeasonWinningStreakId);
        }
        ProgressEvents::ResetAchiev(Core::AchievementSeasonConsecutiveCleanSheetWinsId);
        ProgressEvents::ResetAchiev(Core::AchievementSeasonWinningStreakId);
    }
};

const Registration<MatchMode, SeasonMatchMode> kSeasonMatchMode;

}  // namespace

}  // namespace Corvane::KeldarFootball
