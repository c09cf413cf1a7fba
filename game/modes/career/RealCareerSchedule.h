#pragma once

#include "game/foundation/saves/SingleObjectStore.h"
#include "game/modes/career/RealCareerLeague.h"

namespace Corvane::KeldarFootball {

/// The fixtures of one league of the career, and the number of games that have been played.
class RealCareerScheduler : public SeasonScheduler {
public:
    static void Describe(Type<RealCareerScheduler>& type);
    RealCareerScheduler() = default;
    /// Schedules two games between each pair of clubs.
    explicit RealCareerScheduler(const RealCareerProgressLeague& league);

    int LeagueId() const { return leagueId; }
    int TotalGamesPlayed() const { return totalGamesPlayed; }
    void IncreaseTotalGamesPlayed(int by = 1) { totalGamesPlayed += by; }
    int NumGames() const { return NumRounds() * NumTeams() / 2; }

    /// Returns a team's game in a round. In odd rounds, this is always a home game.
    std::optional<SeasonScheduleGame> GetGameForRound(int team, int round) const;
    /// Returns unplayed games in playing order, and counts them as played, until `totalGames` games of the season have
    /// been played.
    std::vector<SeasonScheduleGame> GetUnplayedGames(int totalGames);

private:
    int leagueId = 0, totalGamesPlayed = 0;
};

struct RealCareerScheduleSave {
    static void Describe(Type<RealCareerScheduleSave>& type);
    static constexpr int kVersion = 1;
    std::vector<RealCareerScheduler> schedulers;  ///< one per league, highest first
    std::vector<SeasonScheduleGame> myGames;      ///< the player's games, in round order
    int version = kVersion;
};

/// Stores the fixtures of all leagues, and the results of the player's games. To change them, use RealCareer.
class RealCareerSchedule : public SingleObjectStore<RealCareerScheduleSave> {
public:
    static RealCareerSchedule& Instance() { return ProgressManager::Instance().Get<RealCareerSchedule>(); }

    const std::vector<SeasonScheduleGame>& AllMyGames() const { return save.myGames; }
    SeasonScheduleGame* GetGameByRound(int round) { return FindGameByRound(save.myGames, round); }
    /// The player's next game, or nullptr if the season is over.
    const SeasonScheduleGame* NextGame() const { return NextUnplayedGame(save.myGames); }
    bool SeasonEnded() const { return !save.myGames.empty() && !NextGame(); }

    std::vector<RealCareerScheduler>& Schedulers() { return save.schedulers; }
    /// `leagueId` must exist.
    RealCareerScheduler& GetSchedulerById(int leagueId) { return save.schedulers[size_t(leagueId) - 1]; }
    void Create(std::span<const RealCareerProgressLeague> leagues, int myLeagueId, int myClub);

    std::string_view SaveFileName() const override { return Core::RealCareerScheduleSaveFileName; }
    std::string_view ProgressIndexKey() const override { return Core::RealCareerScheduleProgressIndexKey; }

private:
    bool IsSaveValid() const override;
};

}  // namespace Corvane::KeldarFootball
