#pragma once

#include "game/foundation/saves/SingleObjectStore.h"
#include "game/modes/PlayerStats.h"
#include "game/modes/SeasonTable.h"

namespace Corvane::KeldarFootball {

struct SeasonProgressSave {
    static void Describe(Type<SeasonProgressSave>& type);
    static constexpr int kVersion = 3;
    SeasonTable teams;             ///< in table order
    std::vector<TeamStats> stats;  ///< contains only the player's club
    int version = kVersion;
    KitType kitType = KitType::Home;
    int alternativeKitId = 0;
};

/// The table of the season, and the stats of the player's footballers. Changed only through Season.
class SeasonProgress : public SingleObjectStore<SeasonProgressSave, IGameModeProgress> {
public:
    static SeasonProgress& Instance() { return ProgressManager::Instance().Get<SeasonProgress>(); }

    SeasonTable& Table() { return save.teams; }
    const SeasonTable& Table() const { return save.teams; }
    int GetPosition(int clubId) const { return PositionInTable(save.teams, clubId); }
    /// The number of a club's next match, or 0 if it does not take part.
    int GetWeek(int clubId) const;
    bool SeasonWon(int clubId) const { return GetPosition(clubId) == 1; }
    /// The player's club, even after leaving the season, or 0 if unknown.
    int LastPlayerClubId() const { return save.stats.empty() ? 0 : save.stats.front().TeamId(); }
    /// Returns the stats of the player's club, or nullptr for any other club.
    TeamStats* GetStatsForTeam(int teamId);
    void Create(std::span<const int> clubs, int myClub);

    void SetCurrentKit(KitType type, int kitId, bool doSave) override;
    void GetCurrentKit(KitType& type, int& kitId) const override;

    std::string_view SaveFileName() const override { return Core::SeasonSaveFileName; }
    std::string_view ProgressIndexKey() const override { return Core::SeasonProgressIndexKey; }

private:
    bool IsSaveValid() const override;
};

struct SeasonScheduleSave {
    static void Describe(Type<SeasonScheduleSave>& type);
    static constexpr int kVersion = 2;
    SeasonScheduler scheduler;
    std::vector<SeasonScheduleGame> games;  ///< the player's games, in round order
    int version = kVersion;
};

/// The fixtures and the player's results. Changed only through Season.
class SeasonSchedule : public SingleObjectStore<SeasonScheduleSave> {
public:
    static SeasonSchedule& Instance() { return ProgressManager::Instance().Get<SeasonSchedule>(); }

    const SeasonScheduler& Scheduler() const { return save.scheduler; }
    const std::vector<SeasonScheduleGame>& AllGames() const { return save.games; }
    /// Returns the player's game in a round, or nullptr if there is no such round.
    SeasonScheduleGame* GetGameByRound(int round) { return FindGameByRound(save.games, round); }
    /// The player's next game, or nullptr if the season is over.
    const SeasonScheduleGame* NextGame() const { return NextUnplayedGame(save.games); }
    bool SeasonEnded() const { return !save.games.empty() && !NextGame(); }
    void Create(std::span<const int> clubs, int myClub);

    std::string_view SaveFileName() const override { return Core::SeasonScheduleSaveFileName; }
    std::string_view ProgressIndexKey() const override { return Core::SeasonScheduleProgressIndexKey; }

private:
    bool IsSaveValid() const override;
};

/// A season of ten clubs, which meet once. The player plays nine matches, and all others are simulated in parallel.
/// Every operation changes both SeasonProgress and SeasonSchedule, and saves them in a single commit, together with any
/// changes by the caller.
class Season {
public:
    static constexpr int kClubCount = 10;

    /// Loads SeasonProgress and SeasonSchedule. If they are inconsistent, deselects the club and returns false.
    static bool Load();
    /// The player's club, or 0.
    static int PlayerClubId();
    static void Start(int club, KitType kit, int kitId);
    /// Records the result of the player's match. Returns false and changes nothing if this match wasn't next.
    static bool ContinueProgress(int round, int club, int scored, int conceded);
    static void Cancel();

private:
    static void Save();
};

}  // namespace Corvane::KeldarFootball
