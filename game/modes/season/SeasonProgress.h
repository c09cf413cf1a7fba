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

/// Stores the season's table, and the stats of the player's footballers. To change them, use Season.
class SeasonProgress : public SingleObjectStore<SeasonProgressSave, IGameModeProgress> {
public:
    static SeasonProgress& Instance() { return ProgressManager::Instance().Get<SeasonProgress>(); }

    SeasonTable& Table() { return save.teams; }
    const SeasonTable& Table() const { return save.teams; }
    int GetPosition(int clubId) const { return PositionInTable(save.teams, clubId); }
    /// The number of a club's next match, starting at 1, or 0 if the club isn't in the season.
    int GetWeek(int clubId) const;
    bool SeasonWon(int clubId) const { return GetPosition(clubId) == 1; }
    /// The club of the player's current or last season, or 0 if there is none.
    int LastChosenClubId() const { return save.stats.empty() ? 0 : save.stats.front().TeamId(); }
    /// The stats of the player's club, or nullptr for any other club.
    TeamStats* GetStatsForTeam(int teamId);
    void Create(std::span<const int> clubIds, int myClubId);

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

/// Stores the fixtures, and the results of the player's games. To change them, use Season.
class SeasonSchedule : public SingleObjectStore<SeasonScheduleSave> {
public:
    static SeasonSchedule& Instance() { return ProgressManager::Instance().Get<SeasonSchedule>(); }

    const SeasonScheduler& Scheduler() const { return save.scheduler; }
    const std::vector<SeasonScheduleGame>& AllGames() const { return save.games; }
    /// The player's game in a round, or nullptr if there is no such round.
    SeasonScheduleGame* GetGameByRound(int round) { return FindGameByRound(save.games, round); }
    /// The player's next game, or nullptr if the season is over.
    const SeasonScheduleGame* NextGame() const { return NextUnplayedGame(save.games); }
    bool SeasonEnded() const { return !save.games.empty() && !NextGame(); }
    void Create(std::span<const int> clubIds, int myClubId);

    std::string_view SaveFileName() const override { return Core::SeasonScheduleSaveFileName; }
    std::string_view ProgressIndexKey() const override { return Core::SeasonScheduleProgressIndexKey; }

private:
    bool IsSaveValid() const override;
};

/// Manages a season in which ten clubs play each other once. The player plays nine matches; all others are simulated.
/// Every operation saves its changes in a single transaction.
class Season {
public:
    static constexpr int kClubCount = 10;

    /// Loads the saved season. Returns false if there is none, or if it is invalid.
    static bool Load();
    /// The player's club, or 0.
    static int PlayerClubId();
    static void Start(int club, KitType kit, int kitId);
    /// Records the player's match, and simulates all games before the next one. Returns false if the match isn't in the
    /// schedule or was already played.
    static bool ContinueProgress(int round, int club, int scored, int conceded);
    static void Cancel();

private:
    static void Save();
};

}  // namespace Corvane::KeldarFootball
