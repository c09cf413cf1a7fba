#include "engine/device/Preferences.h"
#include "game/modes/Tally.h"
#include "game/modes/tournament/TournamentProgress.h"

namespace Corvane::KeldarFootball {

namespace {

/// A match of the tournament. If a tie is level at the end, extra time and a shoot-out follow.
class TournamentMatchMode final : public MatchMode {
public:
    TournamentMatchMode() { type = GameType::Tournament, goals = Core::AchievementTournamentGoalsId; }

    bool SetUp(MatchPlan& plan) override {
        const TournamentProgressMatch* tie = NextTie();
        if (!tie) return false;
        if (tie->firstGame) {  // the second team now plays at home
            plan.firstLeg = Goals{tie->firstGame->awayGoals, tie->firstGame->homeGoals};
        }
        if (tie->stage == TournamentProgress::kFinal) plan.trophy = Trophy();
        return true;
    }

    TieBreak DecideTieBreak(const MatchScore& score) override {
        const TournamentProgressMatch* tie = NextTie();
        const bool isLastGame = tie && (tie->firstGame || !tie->hasTwoMatches);
        return isLastGame && score.Aggregate().IsLevel() ? ByClock(score) : TieBreak::None;
    }

    void Report(const MatchReport& report, MatchBreak& matchBreak) override {
        if (!TournamentProgress::Load()) return;
        TournamentProgress& progress = TournamentProgress::Instance();
        const Goals result = report.Result();
        const int mine = report.PlayerGoals(result), theirs = report.OpponentGoals(result);
        std::optional<bool> wonShootout;
        if (report.penalties && !report.penalties->IsLevel()) {
            wonShootout = report.PlayerGoals(*report.penalties) > report.OpponentGoals(*report.penalties);
        }
        if (!progress.ContinueProgress(report.round, mine, theirs, wonShootout)) return;
        matchBreak.consequenceText = progress.NextStepText();
        if (TeamStats* teamStats = progress.GetStatsForTeam(progress.Team())) teamStats->AddMatch(report, report.human);
        if (mine <= theirs) World::Get().Use<Preferences>().SetInt("tournamentMatchLost", 1);
        if (mine > theirs) CountWin(report.human == TeamSide::Home, theirs == 0);
        if (progress.Champion() == TournamentProgress::Team()) {
            Tally::UpdateAchiev(Core::AchievementTournamentWinFinalsId);
        }
    }

private:
    static const TournamentProgressMatch* NextTie() {
        return TournamentProgress::Load() ? TournamentProgress::Instance().NextMatch() : nullptr;
    }
    static void CountWin(bool atHome, bool isCleanSheet) {
        Tally::UpdateAchiev(atHome ? Core::AchievementTournamentWinHomeId : Core::AchievementTournamentWinAwayId);
        if (isCleanSheet) Tally::UpdateAchiev(Core::AchievementTournamentCleanSheetId);
    }
};

const Registration<MatchMode, TournamentMatchMode> kTournamentMatchMode;

}  // namespace

}  // namespace Corvane::KeldarFootball
