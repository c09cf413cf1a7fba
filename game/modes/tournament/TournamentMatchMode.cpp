#include "engine/device/Preferences.h"
#include "game/modes/ProgressEvents.h"
#include "game/modes/tournament/TournamentProgress.h"

namespace Corvane::KeldarFootball {

namespace {

/// The rules of tournament matches. If a tie is level after its last game, extra time and a shoot-out follow.
class TournamentMatchMode final : public MatchMode {
public:
    TournamentMatchMode() { gameType = GameType::Tournament, goalsAchievementId = Core::AchievementTournamentGoalsId; }

    bool PrepareMatch(MatchConfig& config) override {
        const TournamentProgressMatch* tie = NextTie();
        if (!tie) return false;
        if (tie->firstGame) {  // the second team now plays at home
            config.firstLegScore = Score{tie->firstGame->awayGoals, tie->firstGame->homeGoals};
        }
        if (tie->stage == TournamentProgress::kFinalStage) config.trophyTemplate = TrophyTemplate();
        return true;
    }

    TieBreak DecideTieBreak(const MatchScore& score) override {
        const TournamentProgressMatch* tie = NextTie();
        const bool isLastGame = tie && (tie->firstGame || !tie->hasTwoMatches);
        return isLastGame && score.Aggregate().IsTied() ? NextTieBreak(score) : TieBreak::None;
    }

    void RecordResult(const MatchReport& report, PeriodSummary& summary) override {
        if (!TournamentProgress::Load()) return;
        TournamentProgress& progress = TournamentProgress::Instance();
        const Score result = report.FinalScore();
        const int mine = report.PlayerGoals(result), theirs = report.OpponentGoals(result);
        std::optional<bool> wonShootout;
        if (report.shootoutScore && !report.shootoutScore->IsTied()) {
            wonShootout = report.PlayerGoals(*report.shootoutScore) > report.OpponentGoals(*report.shootoutScore);
        }
        if (!progress.ContinueProgress(report.round, mine, theirs, wonShootout)) return;
        summary.nextStepText = progress.NextStepText();
        if (TeamStats* teamStats = progress.GetStatsForTeam(progress.PlayerTeamId()))
            teamStats->AddMatch(report, report.playerSide);
        if (mine <= theirs) World::Get().GetService<Preferences>().SetInt("tournamentMatchLost", 1);
        if (mine > theirs) CountWin(report.playerSide == TeamSide::Home, theirs == 0);
        if (progress.ChampionId() == TournamentProgress::PlayerTeamId()) {
            ProgressEvents::UpdateAchiev(Core::AchievementTournamentWinFinalsId);
        }
    }

private:
    static const TournamentProgressMatch* NextTie() {
        return TournamentProgress::Load() ? TournamentProgress::Instance().NextMatch() : nullptr;
    }
    static void CountWin(bool atHome, bool isCleanSheet) {
        ProgressEvents::UpdateAchiev(atHome ? Core::AchievementTournamentWinHomeId
                                            : Core::AchievementTournamentWinAwayId);
        if (isCleanSheet) ProgressEvents::UpdateAchiev(Core::AchievementTournamentCleanSheetId);
    }
};

const Registration<MatchMode, TournamentMatchMode> kTournamentMatchMode;

}  // namespace

}  // namespace Corvane::KeldarFootball
