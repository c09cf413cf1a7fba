// Plays leagues through their stores, without pitch and screen, and writes down where they stand.

#include <sstream>

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/catalogue/AutoPlay.h"
#include "game/debug/walks/MenuVisit.h"
#include "game/foundation/saves/SaveTogether.h"
#include "game/modes/MatchMode.h"
#include "game/modes/SeasonProgress.h"

namespace Corvane::KeldarFootball {

namespace {

std::string ScoreOf(const SeasonScheduleGame& game) {
    return game.wasPlayed ? Format("{0}:{1}", game.homeScore, game.awayScore) : "-";
}

/// Everything that others read of the season.
void TellStep(const SeasonScheduleGame& game) {
    const SeasonProgress& progress = SeasonProgress::Instance();
    const int club = Season::Club();
    Report(Format("season club={0} round={1} home={2} away={3} score={4} place={5} points={6}", club, game.round,
                  game.homeTeamId, game.awayTeamId, ScoreOf(game), progress.GetPosition(club),
                  FindRow(progress.Table(), club)->NumPoints()));
}
void TellSeason() {
    for (const SeasonScheduleGame& game : SeasonSchedule::Instance().AllGames()) {
        Report(Format("fixture mode=season round={0} home={1} away={2} score={3}", game.round, game.homeTeamId,
                      game.awayTeamId, ScoreOf(game)));
    }
    int place = 0;
    for (const SeasonProgressTeam& row : SeasonProgress::Instance().Table()) {
        Report(
            Format("table mode=season league=0 place={0} club={1} played={2} won={3} drawn={4} lost={5} "
                   "goals={6}:{7} points={8}",
                   ++place, row.clubId, row.NumMatches(), row.numWins, row.numDraws, row.numLoses, row.goalsForward,
                   row.goalsAgainst, row.NumPoints()));
    }
}

/// As a match reports it that was played.
void PlayNext() {
    const SeasonScheduleGame game = *SeasonSchedule::Instance().NextGame();
    MatchReport report;
    report.type = GameType::Season;
    report.round = game.round;
    report.homeTeamId = game.homeTeamId;
    report.awayTeamId = game.awayTeamId;
    report.human = game.homeTeamId == Season::Club() ? TeamSide::Home : TeamSide::Away;
    Utils::AutoPlayGame(game.homeTeamId, game.awayTeamId, report.goals.home, report.goals.away);
    SaveTogether together;
    MatchBreak end;
    MatchMode::Find(GameType::Season).Report(report, end);
    if (together.Commit()) TellStep(*SeasonSchedule::Instance().GetGameByRound(game.round));
}

void PlaySeason(int club) {
    if (!Season::Load() || SeasonSchedule::Instance().SeasonEnded()) {
        Season::Begin(club, KitType::Home, 0);
        TellStep({});
    }
    while (SeasonSchedule::Instance().NextGame()) PlayNext();
    TellSeason();
}

void TellTables() {
    if (!Season::Load()) return;
    const auto& games = SeasonSchedule::Instance().AllGames();
    const auto last = std::ranges::find(games.rbegin(), games.rend(), true, &SeasonScheduleGame::wasPlayed);
    TellStep(last == games.rend() ? SeasonScheduleGame() : *last);
    TellSeason();
}

class LeagueRun final : public Component {
public:
    static void Describe(Type<LeagueRun>&) {}

    void OnCreate() override { MenuVisit::UseOwnData(GetWorld(), "league", false); }
    void OnStart() override {
        std::istringstream words(GetObject().GetScene()->detail);
        std::string what, club;
        std::getline(words, what, '/');
        std::getline(words, club);
        what == "tables" ? TellTables() : PlaySeason(std::max(std::atoi(club.c_str()), 1));
        GetWorld().Quit();
    }
};

const Register<LeagueRun> kRegistered;

}  // namespace

}  // namespace Corvane::KeldarFootball
