#pragma once

#include "game/foundation/saves/SingleObjectStore.h"
#include "game/modes/PlayerStats.h"
#include "game/modes/SeasonScheduler.h"

namespace Corvane::KeldarFootball {

/// One game of a tie. "Home" is always the first team, regardless of where the game took place. A shoot-out counts as
/// one goal for its winner.
struct TournamentProgressMatchResult {
    static void Describe(Type<TournamentProgressMatchResult>& type);
    int homeGoals = 0, awayGoals = 0;
    int winner = 0;  ///< winner of the shoot-out: 1 for the first team, 2 for the second, 0 without a shoot-out
};

/// A tie between two nations: two games, or one in the final. The first team plays the first game at home.
struct TournamentProgressMatch : IScheduledGame {
    static void Describe(Type<TournamentProgressMatch>& type);
    TournamentProgressMatch() = default;
    TournamentProgressMatch(int stage, int first, int second);

    int stage = 0;
    int firstTeamID = 0, secondTeamID = 0;
    std::optional<TournamentProgressMatchResult> firstGame, secondGame;
    bool hasTwoMatches = true;

    int Round() const override { return stage; }
    int HomeTeamId() const override { return firstTeamID; }
    int AwayTeamId() const override { return secondTeamID; }

    bool HasTeam(int teamId) const { return teamId == firstTeamID || teamId == secondTeamID; }
    bool WasPlayed() const { return firstGame && (secondGame || !hasTwoMatches); }
    /// Adds the result of the tie's next game. Ignored if all games have been played.
    void AddResult(const TournamentProgressMatchResult& game);
    /// The team that advances, or 0 if the tie is unfinished or level. A shoot-out in the last game overrides the
    /// aggregate score.
    int WinnerID() const;
};

struct TournamentProgressSave {
    static void Describe(Type<TournamentProgressSave>& type);
    static constexpr int kVersion = 3;
    std::vector<TournamentProgressMatch> matches;  ///< stage by stage, in bracket order
    std::vector<TeamStats> stats;                  ///< contains only the player's nation
    int version = kVersion;
    KitType kitType = KitType::Home;
    int alternativeKitId = 0;
};

/// A knockout tournament with 16 nations. The other nations' games are simulated up to the player's next game, or to
/// the end of the tournament if the player is out. Every step is saved immediately.
class TournamentProgress : public SingleObjectStore<TournamentProgressSave, IGameModeProgress> {
public:
    static TournamentProgress& Instance() { return ProgressManager::Instance().Get<TournamentProgress>(); }
    static constexpr int kNationCount = 16, kFinal = 3;

    /// Loads the tournament. If there is no valid one, deselects the nation and returns false.
    static bool Load();
    /// The player's nation, or 0.
    static int PlayerTeamId();
    /// Draws the first round.
    static void Start(int nation, KitType kit, int kitId);
    static void Cancel();

    const std::vector<TournamentProgressMatch>& Matches() const { return save.matches; }
    std::vector<const TournamentProgressMatch*> MatchesPerStage(int stage) const;
    /// The tie to which the player's next game belongs, or nullptr.
    const TournamentProgressMatch* NextMatch() const;
    /// The last stage that a team has reached, or -1.
    int GetStage(int teamId) const;
    bool PlayoffEnded() const;
    /// The winner of the tournament, or 0 until the final is over.
    int Champion() const;
    /// The player's nation, even after leaving the tournament, or 0 if unknown.
    int LastPlayerTeamId() const { return save.stats.empty() ? 0 : save.stats.front().TeamId(); }
    /// Text about what follows from the player's last game: the next opponent, or the final result.
    std::string NextStepText() const;
    /// Text about the player's final result in the tournament.
    std::string FinalResultText() const;
    static std::string StageName(int stage);
    /// Returns the stats of the player's nation, or nullptr for any other nation.
    TeamStats* GetStatsForTeam(int teamId);

    /// Records the result of the player's game. `wonShootout` is empty if there was no shoot-out. Returns false and
    /// changes nothing if the player has no game in this stage.
    bool ContinueProgress(int stage, int playerGoals, int opponentGoals, std::optional<bool> wonShootout);

    void SetCurrentKit(KitType type, int kitId, bool doSave) override;
    void GetCurrentKit(KitType& type, int& kitId) const override;

    std::string_view SaveFileName() const override { return Core::TournamentSaveFileName; }
    std::string_view ProgressIndexKey() const override { return Core::TournamentProgressIndexKey; }

private:
    bool IsSaveValid() const override;
    /// Simulates one game in each of the ties [from, to) of a stage.
    void SimulateTies(int stage, size_t from, size_t to);
    void StartStage(int stage);
    /// Simulates the ties that come before the player's first game of a stage.
    void SimulateTiesBefore(const TournamentProgressMatch& playersTie);
    size_t IndexOf(const TournamentProgressMatch& match) const;
    void SimulateRemainingStages(int stage);
    void RequestEndScreen(bool isWon);
};

}  // namespace Corvane::KeldarFootball
