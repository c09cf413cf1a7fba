#pragma once

#include "game/catalogue/PlayerDefinition.h"
#include "game/catalogue/modes/RealCareerDatabase.h"
#include "game/catalogue/modes/SeasonObjectives.h"
#include "game/foundation/saves/SingleObjectStore.h"
#include "game/modes/PlayerStats.h"
#include "game/modes/career/RealCareerLeague.h"

namespace Corvane::KeldarFootball {

/// An objective of the current season.
struct RealCareerSeasonObjectiveProgressItem {
    static void Describe(Type<RealCareerSeasonObjectiveProgressItem>& type);
    int id = 0;
    RealCareerSeasonObjectiveType type = RealCareerSeasonObjectiveType::Standing;
    bool completed = false, failed = false, claimed = false;

    bool IsClaimable() const { return completed && !claimed; }
};
/// An objective of a previous season.
struct RealCareerSeasonObjectiveSimple {
    static void Describe(Type<RealCareerSeasonObjectiveSimple>& type);
    int id = 0;
    RealCareerSeasonObjectiveType type = RealCareerSeasonObjectiveType::Standing;
};
/// An item that the club owns.
struct RealCareerCosmeticSimple {
    static void Describe(Type<RealCareerCosmeticSimple>& type);
    int id = 0;
    RealCareerCosmeticDefinitionType type = RealCareerCosmeticDefinitionType::None;
};

struct RealCareerProgressSave {
    static void Describe(Type<RealCareerProgressSave>& type);
    static constexpr int kVersion = 4;
    std::vector<RealCareerProgressLeague> leagues;  ///< highest league first
    std::vector<TeamStats> stats;                   ///< of all clubs in the player's league
    InsertionOrderedMap<RealCareerSeasonObjectiveProgressItem> seasonObjectives;
    InsertionOrderedMap<RealCareerSeasonObjectiveSimple> usedSeasonObjectives;
    InsertionOrderedMap<RealCareerCosmeticSimple> unlockedLogos, unlockedBalls, unlockedPlayerKits, unlockedGoalieKits;
    int usedLogoId = 1, usedBallId = 1, usedPlayerKitHomeId = 1, usedPlayerKitAwayId = 2, usedGoalieKitId = 1;
    int myLeagueId = 0;
    int version = kVersion;
    KitType kitType = KitType::Home;
    int alternativeKitId = 0;
};

/// The coins for matches and objectives, which depend on the league.
struct RealCareerRewards {
    explicit RealCareerRewards(int leagueId);
    int goal, cleanSheet, homeStadium, win, draw, loss, manOfTheMatch;
    int minimumBonus;  ///< lower limit of the bonus
    int objective;
};

/// Stores the tables of all leagues, the stats of the player's league and the items of the player's club. To change
/// results, seasons or objectives, use RealCareer.
class RealCareerProgress : public SingleObjectStore<RealCareerProgressSave, IGameModeProgress> {
public:
    static RealCareerProgress& Instance() { return ProgressManager::Instance().Get<RealCareerProgress>(); }

    // ---- Leagues ----

    const std::vector<RealCareerProgressLeague>& AllLeagues() const { return save.leagues; }
    int MyLeagueId() const { return save.myLeagueId; }
    const RealCareerProgressLeague& MyLeague() const { return save.leagues[size_t(save.myLeagueId) - 1]; }
    /// A club's table row in any league, or nullptr.
    const RealCareerProgressTeam* GetTeamById(int clubId) const;
    /// A club's position in its league, or 0 if it isn't in any league.
    int GetPosition(int clubId) const;
    /// The number of a club's next match, starting at 1, or 0 if the club isn't in the player's league.
    int GetWeek(int clubId) const;
    /// Whether the club currently leads the player's league.
    bool SeasonWon(int clubId) const { return MyLeague().GetPosition(clubId) == 1; }

    // ---- Footballers ----

    /// The stats of a club in the player's league, or nullptr for any other club.
    TeamStats* GetStatsForTeam(int teamId);
    enum class Stat { Goals, Assists, Hattricks };
    struct BestPlayer {
        const TeamPlayerDefinition* footballer = nullptr;
        int score = 0;
    };
    /// The footballer with the highest value of a stat in the player's league. If `clubId` isn't 0, only considers that
    /// club.
    BestPlayer GetBestPlayer(Stat stat, int clubId = 0) const;

    // ---- The club's badges, balls and kits ----

    bool IsCosmeticUnlocked(int id, RealCareerCosmeticDefinitionType type) const;
    void AddCosmetic(int id, RealCareerCosmeticDefinitionType type);
    /// Adds the career kits that belong to a kit from the shop. Returns false if the club already had all of them.
    bool AddShopKit(int shopId);
    /// The id of the item that the club currently uses. For kits, `isHomeKit` selects the home or the away kit.
    int GetUsedCosmeticIdByType(RealCareerCosmeticDefinitionType type, bool isHomeKit = true) const;
    void SetUsedCosmeticIdByType(int id, RealCareerCosmeticDefinitionType type, bool isHomeKit = true);

    // ---- Objectives, by index ----

    InsertionOrderedMap<RealCareerSeasonObjectiveProgressItem>& SeasonObjectives() { return save.seasonObjectives; }
    const InsertionOrderedMap<RealCareerSeasonObjectiveProgressItem>& SeasonObjectives() const {
        return save.seasonObjectives;
    }

    void SetCurrentKit(KitType type, int kitId, bool doSave) override;
    void GetCurrentKit(KitType& type, int& kitId) const override;

    std::string_view SaveFileName() const override { return Core::RealCareerSaveFileName; }
    std::string_view ProgressIndexKey() const override { return Core::RealCareerProgressIndexKey; }

private:
    friend class RealCareer;
    bool IsSaveValid() const override;
    InsertionOrderedMap<RealCareerCosmeticSimple>* UnlockedCosmetics(RealCareerCosmeticDefinitionType type);
    int* UsedCosmeticId(RealCareerCosmeticDefinitionType type, bool isHomeKit);

    /// Creates the leagues. `clubs` contains the ids of their clubs, lowest league first.
    void Create(std::span<const int> clubs);
    /// Promotes and relegates three clubs between neighbouring leagues, and resets all tables. `myClubId` is
    /// the player's club, and `myLeagueId` its league in the new season.
    void NewSeasonReset(int myLeagueId, int myClubId);
    void SetupTeamStats();
    /// Adds a result to the rows of both clubs, without sorting the tables. Returns false if one of the clubs isn't in
    /// any league.
    bool ApplyGameResult(const SeasonScheduleGame& game);
    /// Simulates a game and adds its result.
    void AutoPlayGame(SeasonScheduleGame& game);
    /// Distributes the goals and assists of a simulated game randomly among a club's footballers, and rates them.
    void AddRandomStatsToTeam(int teamId, int scored, int conceded);
    void SortAll();
    /// Selects a random objective of each type for a new season. An objective is repeated only after all others of its
    /// type have been used.
    void CreateSeasonObjectives();
};

}  // namespace Corvane::KeldarFootball
