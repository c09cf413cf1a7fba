#include "game/debug/walks/SimulatedLeague.h"

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/catalogue/AutoPlay.h"
#include "game/foundation/saves/Currency.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/modes/career/RealCareer.h"
#include "game/modes/season/SeasonProgress.h"

namespace Corvane::KeldarFootball {

namespace {

std::string ScoreOf(const SeasonScheduleGame& game) {
    return game.wasPlayed ? Format("{0}:{1}", game.homeScore, game.awayScore) : "-";
}

class SimulatedSeason final : public SimulatedLeague {
public:
    SimulatedSeason() : SimulatedLeague(GameType::Season, "season") {}
    bool LoadSavedSeason() const override { return Season::Load(); }
    void StartSeason(int clubId) const override { Season::Start(clubId, KitType::Home, 0); }
    const std::vector<SeasonScheduleGame>& PlayerMatches() const override {
        return SeasonSchedule::Instance().AllGames();
    }

protected:
    int PlayerClubId() const override { return Season::PlayerClubId(); }
    Standing CurrentStanding() const override {
        const SeasonProgress& progress = SeasonProgress::Instance();
        return {*FindRow(progress.Table(), PlayerClubId()), progress.GetPosition(PlayerClubId())};
    }
    void PrintTables() const override {
        int rank = 0;
        for (const SeasonProgressTeam& row : SeasonProgress::Instance().Table()) PrintTableRow(row, 0, ++rank);
    }
};

class SimulatedCareer final : public SimulatedLeague {
public:
    SimulatedCareer() : SimulatedLeague(GameType::RealCareer, "career") {}
    bool LoadSavedSeason() const override { return RealCareer::Load(); }
    void StartSeason(int clubId) const override {
        RealCareer::Load() ? void(RealCareer::StartNewSeason()) : StartCareer(clubId);
    }
    const std::vector<SeasonScheduleGame>& PlayerMatches() const override {
        return RealCareerSchedule::Instance().AllMyGames();
    }

protected:
    int PlayerClubId() const override { return RealCareer::PlayerClubId(); }
    Standing CurrentStanding() const override {
        const RealCareerProgress& progress = RealCareerProgress::Instance();
        return {*progress.GetTeamById(PlayerClubId()), progress.GetPosition(PlayerClubId()), progress.MyLeagueId()};
    }
    void PrintTables() const override {
        const RealCareerProgress& progress = RealCareerProgress::Instance();
        for (const RealCareerProgressLeague& league : progress.AllLeagues()) {
            int rank = 0;
            for (const RealCareerProgressTeam& row : league.teams) PrintTableRow(row, league.leagueId, ++rank);
        }
        for (const auto& [index, objective] : progress.SeasonObjectives()) PrintObjective(objective);
    }

private:
    static void StartCareer(int clubId) {
        if (!RealCareer::Start(clubId)) Fail(Format("there is no club {0}", clubId));
    }
    static void PrintObjective(const RealCareer::Objective& objective) {
        const auto* definition = RealCareer::DefinitionOf(objective);
        const auto progress = RealCareer::ProgressOf(objective);
        if (!definition) return;  // this release no longer has the objective
        const RealCareerRewards rewards(RealCareerProgress::Instance().MyLeagueId());
        Report(Format("objective type={0} id={1} target={2} value={3} state={4} reward={5}", EnumName(objective.type),
                      objective.id, definition->value, progress ? progress->value : 0,
                      objective.claimed     ? "claimed"
                      : objective.completed ? "completed"
                      : objective.failed    ? "failed"
                                            : "open",
                      rewards.objective));
    }
};

}  // namespace

const SimulatedLeague& SimulatedLeague::ForSeasonMode() {
    static const SimulatedSeason season;
    return season;
}
const SimulatedLeague& SimulatedLeague::ForCareerMode() {
    static const SimulatedCareer career;
    return career;
}

void SimulatedLeague::PrintMatchResult(const SeasonScheduleGame& match, std::string_view suffix) const {
    const Standing now = CurrentStanding();
    const bool isCareer = now.leagueId > 0;
    Report(Format("{0} club={1}{2} round={3} home={4} away={5} score={6} place={7} points={8}{9}{10}", modeName,
                  PlayerClubId(), isCareer ? Format(" league={0}", now.leagueId) : "", match.round, match.homeTeamId,
                  match.awayTeamId, ScoreOf(match), now.rank, now.tableRow.NumPoints(),
                  isCareer ? Format(" coins={0}", Currency::Instance().Coins()) : "", suffix));
}

void SimulatedLeague::PrintSeason() const {
    for (const SeasonScheduleGame& game : PlayerMatches()) {
        Report(Format("fixture mode={0} round={1} home={2} away={3} score={4}", modeName, game.round, game.homeTeamId,
                      game.awayTeamId, ScoreOf(game)));
    }
    PrintTables();
}

void SimulatedLeague::PrintTableRow(const SeasonProgressTeam& tableRow, int leagueId, int rank) const {
    Report(
        Format("table mode={0} league={1} place={2} club={3} played={4} won={5} drawn={6} lost={7} goals={8}:{9} "
               "points={10}",
               modeName, leagueId, rank, tableRow.clubId, tableRow.NumMatches(), tableRow.numWins, tableRow.numDraws,
               tableRow.numLoses, tableRow.goalsForward, tableRow.goalsAgainst, tableRow.NumPoints()));
}

void SimulatedLeague::PrintLastMatchResult() const {
    const auto& games = PlayerMatches();
    const auto last = std::ranges::find(games.rbegin(), games.rend(), true, &SeasonScheduleGame::wasPlayed);
    PrintMatchResult(last == games.rend() ? SeasonScheduleGame() : *last);
}

bool SimulatedLeague::SimulateNextMatch() const {
    const SeasonScheduleGame game = *NextUnplayedGame(PlayerMatches());
    MatchReport report;
    report.gameType = gameType;
    report.round = game.round;
    report.homeTeamId = game.homeTeamId;
    report.awayTeamId = game.awayTeamId;
    report.playerSide = game.homeTeamId == PlayerClubId() ? TeamSide::Home : TeamSide::Away;
    Utils::AutoPlayGame(game.homeTeamId, game.awayTeamId, report.scoreWithoutShootout.home,
                        report.scoreWithoutShootout.away);
    SaveTransaction together;
    PeriodSummary end;
    MatchMode::Get(gameType).RecordResult(report, end);
    return together.Commit();
}

}  // namespace Corvane::KeldarFootball
