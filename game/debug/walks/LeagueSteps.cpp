#include "game/debug/walks/LeagueSteps.h"

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/catalogue/AutoPlay.h"
#include "game/foundation/saves/SaveTogether.h"
#include "game/modes/MatchMode.h"
#include "game/modes/SeasonProgress.h"

namespace Corvane::KeldarFootball {

namespace {

std::string ScoreOf(const SeasonScheduleGame& game) {
    return game.wasPlayed ? Format("{0}:{1}", game.homeScore, game.awayScore) : "-";
}

}  // namespace

void LeagueSteps::TellStep(const SeasonScheduleGame& game, std::string_view more) {
    const SeasonProgress& progress = SeasonProgress::Instance();
    const int club = Season::Club();
    Report(Format("season club={0} round={1} home={2} away={3} score={4} place={5} points={6}{7}", club, game.round,
                  game.homeTeamId, game.awayTeamId, ScoreOf(game), progress.GetPosition(club),
                  FindRow(progress.Table(), club)->NumPoints(), more));
}

void LeagueSteps::TellSeason() {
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

void LeagueSteps::TellLastStep() {
    const auto& games = SeasonSchedule::Instance().AllGames();
    const auto last = std::ranges::find(games.rbegin(), games.rend(), true, &SeasonScheduleGame::wasPlayed);
    TellStep(last == games.rend() ? SeasonScheduleGame() : *last);
}

bool LeagueSteps::PlayNext() {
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
    return together.Commit();
}

}  // namespace Corvane::KeldarFootball
