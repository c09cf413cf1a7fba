#pragma once

#include "game/foundation/saves/SingleObjectStore.h"
#include "game/modes/career/RealCareerLeague.h"

namespace Corvane::KeldarFootball {

/// The fixtures of one league in career mode, and the number of games played so far.
class RealCareerScheduler : public SeasonScheduler {
public:
    static void Describe(Type<RealCareerScheduler>& type);
    RealCareerScheduler() = default;
    /// Schedules a double round-robin, in which each pair of clubs meets twice.
    explicit RealCareerScheduler(const RealCareerProgressLeague& league);

    int LeagueId() const { return leagueId; }
    int TotalGamesPlayed() const { return totalGamesPlayed; }
    void IncreaseTotalGamesPlayed(int count = 1) { totalGamesPlayed += count; }
    int NumGames() const { return NumRounds() * NumTeams() / 2; }

    /// A team's fixture in a round: a home game in odd rounds, an away game in even ones.
    std::optional<SeasonScheduleGame> GetGameForRound(int teamId, int round) const;
    /// The games that haven't been played yet, up to game `upToGameNumber` of the season. Marks them as played, so
    /// the caller has to simulate them.
    std::vector<SeasonScheduleGame> GetUnplayedGames(int upToGameNumber);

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
    void Create(std::span<const RealCareerProgressLeague> leagues, int myLeagueId, int myClubId);

    std::string_view SaveFileName() const override { return Core::RealCareerScheduleSaveFileName; }
    std::string_view ProgressIndexKey() const override { return Core::RealCareerScheduleProgressIndexKey; }

private:
    bool IsSaveValid() const override;
};

}  // namespace Corvane::KeldarFootball
