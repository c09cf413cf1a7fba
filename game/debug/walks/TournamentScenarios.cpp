// Opens a tournament that is in progress, or plays a whole one with simulated touches and results.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/walks/MenuScenario.h"
#include "game/debug/walks/SimulatedMatch.h"
#include "game/foundation/app/GameInfo.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/tournament/TournamentProgress.h"

namespace Corvane::KeldarFootball {

namespace {

/// Opens the tournament screen. If no tournament is in progress, first starts one and saves a result for its first
/// match.
class TournamentScenario : public MenuScenario {
public:
    TournamentScenario() { name = "tournament", quitsWhenDone = false; }
    Routine Run(MenuNavigator& navigator, std::string) override {
        if (!TournamentProgress::Load()) {
            TournamentProgress::Start(kTestNationId, KitType::Home, 0);
            TournamentProgress::Instance().ContinueProgress(0, 2, 1, {});
        }
        MainMenu::Instance()->OpenEntry(FindMode(GameType::Tournament));
        co_await navigator.WaitUntilScreenReady();
    }
};

/// Opens the squad of the player's nation from the tournament screen.
class TournamentSquad final : public TournamentScenario {
public:
    TournamentSquad() { name = "tournament/squad"; }
    Routine Run(MenuNavigator& navigator, std::string) override {
        co_await TournamentScenario::Run(navigator, "");
        co_await navigator.Touches().Tap("Tournament/Team");
    }
};

class TournamentRoad final : public MenuScenario {
public:
    TournamentRoad() { name = "tournament/road"; }

    /// Cancels a finished tournament, so that the run can start a new one.
    void Prepare() override {
        if (TournamentProgress::Load() && !TournamentProgress::Instance().NextMatch()) TournamentProgress::Cancel();
    }

    Routine Run(MenuNavigator& navigator, std::string) override {
        co_await navigator.GoHome(MenuNavigator::BackMethod::HeaderButton);
        if (TournamentProgress::PlayerTeamId() == 0) {
            co_await navigator.GoTo("tournament");
            co_await navigator.ChooseTeam(kTestNationId);
        } else {
            MainMenu::Instance()->OpenEntry(FindMode(GameType::Tournament));
            co_await navigator.WaitUntilScreenReady();
        }
        int games = 0;
        while (const TournamentProgressMatch* next = TournamentProgress::Instance().NextMatch()) {
            const int stage = next->stage, leg = next->firstGame ? 2 : 1;
            co_await navigator.Touches().Tap("Tie/Play");
            co_await navigator.WaitUntilScreenReady();
            co_await navigator.Touches().Tap("QuickMatch/Play");
            std::string score;
            co_await navigator.PlayPendingMatch([&score] {
                const MatchReport report = SimulateMatch();
                score = Format("{0}:{1}{2}", report.FinalScore().home, report.FinalScore().away,
                               report.shootoutScore ? "p" : "");
            });
            const GameInfo& played = GameInfo::Instance();
            Report(Format("game stage={0} leg={1} home={2} away={3} score={4}", stage, leg, played.homeTeamId,
                          played.awayTeamId, score));
            ++games;
        }
        PrintTies(games);
    }

private:
    static void PrintTies(int games) {
        const TournamentProgress& progress = TournamentProgress::Instance();
        const auto scoreOf = [](const std::optional<TournamentProgressMatchResult>& game) {
            return game ? Format("{0}:{1}{2}", game->homeGoals, game->awayGoals, game->winner > 0 ? "p" : "") : "-";
        };
        for (const TournamentProgressMatch& tie : progress.Matches()) {
            Report(Format("tie stage={0} teams={1}+{2} first={3} second={4} winner={5}", tie.stage, tie.firstTeamID,
                          tie.secondTeamID, scoreOf(tie.firstGame), scoreOf(tie.secondGame), tie.WinnerID()));
        }
        const int team = TournamentProgress::PlayerTeamId();
        Report(Format("tournament team={0} games={1} reached={2} won={3} ties={4}", team, games,
                      progress.GetStage(team), progress.ChampionId() == team ? "yes" : "no",
                      int(progress.Matches().size())));
    }
};

const Registration<MenuScenario, TournamentScenario> kTournamentScenario;
const Registration<MenuScenario, TournamentSquad> kTournamentSquad;
const Registration<MenuScenario, TournamentRoad> kTournamentRoad;

}  // namespace

}  // namespace Corvane::KeldarFootball
