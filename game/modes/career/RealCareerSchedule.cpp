#include "game/modes/career/RealCareerSchedule.h"

namespace Corvane::KeldarFootball {

// ---- League ----

void RealCareerScheduler::Describe(Type<RealCareerScheduler>& type) {
    type.Fields<&RealCareerScheduler::leagueId, &RealCareerScheduler::numTeams, &RealCareerScheduler::numMutualMatches,
                &RealCareerScheduler::totalGamesPlayed, &RealCareerScheduler::idToSlot,
                &RealCareerScheduler::slotToId>();
}

RealCareerScheduler::RealCareerScheduler(const RealCareerProgressLeague& league)
    : SeasonScheduler(int(league.teams.size()), 2), leagueId(league.leagueId) {
    SetTeams(league.ClubIds());
}

std::optional<SeasonScheduleGame> RealCareerScheduler::GetGameForRound(int teamId, int round) const {
    std::optional<SeasonScheduleGame> game = SeasonScheduler::GetGameForRound(teamId, round);
    const bool isHome = round % 2 == 1;
    if (game && (game->homeTeamId == teamId) != isHome) std::swap(game->homeTeamId, game->awayTeamId);
    return game;
}

std::vector<SeasonScheduleGame> RealCareerScheduler::GetUnplayedGames(int upToGameNumber) {
    const int last = std::min(upToGameNumber, NumGames()), perRound = NumTeams() / 2;
    std::vector<SeasonScheduleGame> games;
    for (; totalGamesPlayed < last; ++totalGamesPlayed) {
        games.push_back(GetGamesPerRound(totalGamesPlayed / perRound + 1)[size_t(totalGamesPlayed % perRound)]);
    }
    return games;
}

// ---- All leagues ----

void RealCareerScheduleSave::Describe(Type<RealCareerScheduleSave>& type) {
    type.Fields<&RealCareerScheduleSave::schedulers, &RealCareerScheduleSave::myGames,
                &RealCareerScheduleSave::version>();
}

/// Whether the schedules of all leagues are valid, and the player's games match the fixtures of a single club.
bool RealCareerSchedule::IsSaveValid() const {
    const auto isValid = [&](const RealCareerScheduler& league) {
        return league.IsValid() && league.LeagueId() == int(&league - save.schedulers.data()) + 1 &&
               league.TotalGamesPlayed() >= 0 && league.TotalGamesPlayed() <= league.NumGames();
    };
    if (save.myGames.empty() || !std::ranges::all_of(save.schedulers, isValid)) return false;
    const int club = save.myGames[0].homeTeamId;  // at home in odd rounds
    const auto ownLeague =
        std::ranges::find_if(save.schedulers, [=](const auto& league) { return league.HasTeam(club); });
    return ownLeague != save.schedulers.end() && int(save.myGames.size()) == ownLeague->NumRounds() &&
           std::ranges::all_of(save.myGames, [&](const SeasonScheduleGame& game) {
               return game.IsSameFixture(ownLeague->GetGameForRound(club, int(&game - save.myGames.data()) + 1));
           });
}

void RealCareerSchedule::Create(std::span<const RealCareerProgressLeague> leagues, int myLeagueId, int myClubId) {
    save = {};
    for (const RealCareerProgressLeague& league : leagues) save.schedulers.emplace_back(league);
    const RealCareerScheduler& ownLeague = GetSchedulerById(myLeagueId);
    for (int round = 1; round <= ownLeague.NumRounds(); ++round) {
        save.myGames.push_back(*ownLeague.GetGameForRound(myClubId, round));
    }
    _loaded = true;
}

}  // namespace Corvane::KeldarFootball
