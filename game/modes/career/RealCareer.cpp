#include "game/modes/career/RealCareer.h"

#include "engine/device/Preferences.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/catalogue/modes/DefaultTeamGroups.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/foundation/app/GameInfo.h"
#include "game/foundation/saves/Currency.h"
#include "game/foundation/saves/GameData.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/modes/CareerProgress.h"

namespace Corvane::KeldarFootball {

namespace {

RealCareerProgress& Progress() { return RealCareerProgress::Instance(); }
RealCareerSchedule& Schedule() { return RealCareerSchedule::Instance(); }

/// Whether the tables in RealCareerProgress match the games in RealCareerSchedule.
bool AreStoresConsistent(int club) {
    const RealCareerProgressTeam* row = Progress().MyLeague().GetTeamById(club);
    if (!row || !row->MatchesResults(Schedule().AllMyGames())) return false;
    const auto& leagues = Progress().AllLeagues();
    return Schedule().Schedulers().size() == leagues.size() &&
           std::ranges::all_of(leagues, [](const RealCareerProgressLeague& league) {
               const RealCareerScheduler& scheduler = Schedule().GetSchedulerById(league.leagueId);
               int matches = 0;
               for (const RealCareerProgressTeam& team : league.teams) {
                   if (!scheduler.HasTeam(team.clubId)) return false;
                   matches += team.NumMatches();
               }
               return matches == 2 * scheduler.TotalGamesPlayed();
           });
}

/// Clears the flags for the end-of-season screens.
void ClearEndOfSeasonFlags() {
    auto& preferences = World::Get().GetService<Preferences>();
    for (const std::string_view flag : {"finished", "reward"}) {
        if (preferences.GetInt(flag) == Core::TypeRealCareer) preferences.SetInt(flag, 0);
    }
}

/// The clubs of all leagues, lowest league first. The player's club replaces the default club in the lowest league.
std::vector<int> ListClubs(int playerClub) {
    std::vector<int> clubs;
    for (const DefaultTeamGroup& group : Database::Get<DefaultTeamGroups>("realCareerTeams").Groups()) {
        std::ranges::copy(group.teamIds, std::back_inserter(clubs));
    }
    const auto current = std::ranges::find(clubs, playerClub),
               defaultClub = std::ranges::find(clubs, Core::RealCareerDefaultTeamID);
    if (current == clubs.end()) {
        *defaultClub = playerClub;
    } else if (current != clubs.begin()) {
        std::iter_swap(current, defaultClub);
    }
    return clubs;
}

}  // namespace

// ---- Stores ----

int RealCareer::PlayerClubId() { return GameData::GetIntOr(Core::SelectedRealCareerTeamIDKey, 0); }

bool RealCareer::Load() {
    const int club = PlayerClubId();
    if (club == 0) return false;
    if (IGameModeProgressNoKit::LoadConsistentPair(Progress(), Schedule(), [=] { return AreStoresConsistent(club); }))
        return true;
    if (!Progress().HasLoadError() && !Schedule().HasLoadError()) Cancel();
    return false;
}

void RealCareer::Cancel() { GameData::SetInt(Core::SelectedRealCareerTeamIDKey, 0); }

void RealCareer::Save() {
    const SaveTransaction transaction;
    Progress().SaveProgress();
    Schedule().SaveProgress();
}

// ---- Seasons ----

bool RealCareer::Start(int clubId) {
    const TeamDefinition* team = Database::Get<TeamDatabase>().GetTeamById(clubId);
    if (!team || team->type != TeamType::Club) return false;
    const SaveTransaction transaction;
    ClearEndOfSeasonFlags();
    GameData::SetInt(Core::SelectedRealCareerTeamIDKey, clubId);
    GameData::SetInt(Core::RealCareerVersionKey, RealCareerProgressSave::kVersion);
    Progress().Create(ListClubs(clubId));
    Schedule().Create(Progress().AllLeagues(), Progress().MyLeagueId(), clubId);
    SimulateOtherGames(nullptr, Schedule().NextGame());
    Save();
    return true;
}

int RealCareer::NextLeagueId(int leagueId, int position) {
    constexpr int kLastPromoted = 3, kFirstRelegated = 8;
    if (position <= kLastPromoted) return std::max(leagueId - 1, 1);
    return position >= kFirstRelegated ? std::min(leagueId + 1, kLeagueCount) : leagueId;
}
int RealCareer::PlayerNextLeagueId() {
    return NextLeagueId(Progress().MyLeagueId(), Progress().GetPosition(PlayerClubId()));
}

const TrophyDefinition* RealCareer::EarnedTrophy() {
    const bool isLeadingTopLeague = Progress().MyLeagueId() == 1 && Progress().SeasonWon(PlayerClubId());
    return isLeadingTopLeague ? Database::Get<TrophyDatabase>().GetTrophyByType(GameType::RealCareer) : nullptr;
}

int RealCareer::StartNewSeason() {
    if (!Schedule().SeasonEnded()) return 0;
    const SaveTransaction transaction;
    ClearEndOfSeasonFlags();
    int coins = 0;
    for (auto& [index, objective] : Progress().SeasonObjectives()) coins += ClaimReward(objective);
    Progress().NewSeasonReset(PlayerNextLeagueId(), PlayerClubId());
    Schedule().Create(Progress().AllLeagues(), Progress().MyLeagueId(), PlayerClubId());
    SimulateOtherGames(nullptr, Schedule().NextGame());
    Progress().CreateSeasonObjectives();
    Progress().SetCurrentKit(KitType::Home, 0, false);
    Save();
    return coins;
}

/// Simulates the games of all leagues that take place between two of the player's matches.
void RealCareer::SimulateOtherGames(const SeasonScheduleGame* fromGame, const SeasonScheduleGame* toGame) {
    RealCareerProgress& progress = Progress();
    RealCareerScheduler& ownLeague = Schedule().GetSchedulerById(progress.MyLeagueId());
    for (SeasonScheduleGame& game : ownLeague.GetAllGamesUntil(fromGame, toGame, PlayerClubId())) {
        progress.AutoPlayGame(game);
        ownLeague.IncreaseTotalGamesPlayed();
    }
    for (RealCareerScheduler& league : Schedule().Schedulers()) {
        for (SeasonScheduleGame& game : league.GetUnplayedGames(ownLeague.TotalGamesPlayed()))
            progress.AutoPlayGame(game);
    }
    if (ownLeague.TotalGamesPlayed() > 0) progress.SortAll();
}

// ---- The player's match ----

bool RealCareer::ContinueProgress(const MatchReport& report) {
    SeasonScheduleGame* game = Load() ? Schedule().GetGameByRound(report.round) : nullptr;
    if (!game || game->wasPlayed || game->homeTeamId != report.homeTeamId || game->awayTeamId != report.awayTeamId)
        return false;
    game->SetScore(report.scoreWithoutShootout.home, report.scoreWithoutShootout.away);
    Progress().ApplyGameResult(*game);
    Schedule().GetSchedulerById(Progress().MyLeagueId()).IncreaseTotalGamesPlayed();
    SimulateOtherGames(game, Schedule().GetGameByRound(report.round + 1));
    return true;
}

bool RealCareer::RecordResult(const MatchReport& report, PeriodSummary& summary) {
    if (!ContinueProgress(report)) return false;
    const SaveTransaction transaction;
    ManOfTheMatch best;
    for (const TeamSide side : {TeamSide::Home, TeamSide::Away}) {
        const int id = side == TeamSide::Home ? report.homeTeamId : report.awayTeamId;
        const int scored = report.scoreWithoutShootout.GoalsOf(side),
                  conceded = report.scoreWithoutShootout.home + report.scoreWithoutShootout.away - scored;
        if (report.footballers.empty()) {
            Progress().AddRandomStatsToTeam(id, scored, conceded);  // simulated match
        } else if (TeamStats* teamStats = Progress().GetStatsForTeam(id)) {
            teamStats->AddMatchAndRatePlayers(report, side, best);
        }
    }
    summary.manOfTheMatchId = best.playerId;
    summary.coins = CoinsFor(report, best.playerId);
    const int earned = summary.coins->Total() + summary.coins->Bonus();
    Currency::Instance().UpdateByValue(earned);
    GameInfo::Instance().coinsToAdd = earned;
    EvaluateObjectives();
    if (Schedule().SeasonEnded()) EndSeason();
    Save();
    return true;
}

MatchCoins RealCareer::CoinsFor(const MatchReport& report, int manOfTheMatchId) {
    const RealCareerRewards rewards(Progress().MyLeagueId());
    const int scored = report.PlayerGoals(report.scoreWithoutShootout),
              conceded = report.OpponentGoals(report.scoreWithoutShootout);
    const TeamStats* teamStats = Progress().GetStatsForTeam(PlayerClubId());
    const bool isInPlayersTeam = manOfTheMatchId > 0 && teamStats && teamStats->GetStatsForPlayer(manOfTheMatchId);
    return {.goalCount = scored,
            .coinsPerGoal = rewards.goal,
            .cleanSheet = conceded == 0 ? rewards.cleanSheet : 0,
            .homeStadium = report.playerSide == TeamSide::Home ? rewards.homeStadium : 0,
            .manOfTheMatch = isInPlayersTeam ? rewards.manOfTheMatch : 0,
            .result = scored > conceded   ? rewards.win
                      : scored < conceded ? rewards.loss
                                          : rewards.draw,
            .minimumBonus = rewards.minimumBonus};
}

/// Makes the menu announce the end of the season the next time it opens. If the player has won the highest league, also
/// unlocks its trophy.
void RealCareer::EndSeason() {
    auto& preferences = World::Get().GetService<Preferences>();
    preferences.SetInt("finished", Core::TypeRealCareer);
    if (Progress().SeasonWon(PlayerClubId())) preferences.SetInt("reward", Core::TypeRealCareer);
    if (const TrophyDefinition* trophy = EarnedTrophy())
        CareerProgress::Instance().AddAndCompleteNode(trophy->careerId);
}

}  // namespace Corvane::KeldarFootball
