#pragma once

#include "game/foundation/saves/SingleObjectStore.h"
#include "game/modes/PlayerStats.h"
#include "game/modes/SeasonScheduler.h"

namespace Corvane::KeldarFootball {

/// The result of one game of a knockout tie. "Home" always refers to the tie's first team, regardless of the venue. A
/// shoot-out counts as one goal for its winner.
struct TournamentProgressMatchResult {
    static void Describe(Type<TournamentProgressMatchResult>& type);
    int homeGoals = 0, awayGoals = 0;
    int winner = 0;  ///< winner of the shoot-out: 1 for the first team, 2 for the second, 0 without a shoot-out
};

/// A knockout tie between two nations: two games, or a single one in the final. The first team plays the first game at
/// home.
struct TournamentProgressMatch : IScheduledGame {
    static void Describe(Type<TournamentProgressMatch>& type);
    TournamentProgressMatch() = default;
    TournamentProgressMatch(int stage, int firstId, int secondId);

    int stage = 0;
    int firstTeamID = 0, secondTeamID = 0;
    std::optional<TournamentProgressMatchResult> firstGame, secondGame;
    bool hasTwoMatches = true;

    int Round() const override { return stage; }
    int HomeTeamId() const override { return firstTeamID; }
    int AwayTeamId() const override { return secondTeamID; }

    bool HasTeam(int teamId) const { return teamId == firstTeamID || teamId == secondTeamID; }
    bool WasPlayed() const { return firstGame && (secondGame || !hasTwoMatches); }
    /// Adds the result of the tie's next game. Does nothing if all games have been played.
    void AddResult(const TournamentProgressMatchResult& result);
    /// The id of the team that advances, or 0 if the tie is unfinished or level.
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

/// Manages a knockout tournament with 16 nations. All games before the player's next one are simulated. Every change is
/// saved immediately.
class TournamentProgress : public SingleObjectStore<TournamentProgressSave, IGameModeProgress> {
public:
    static TournamentProgress& Instance() { return ProgressManager::Instance().Get<TournamentProgress>(); }
    static constexpr int kNationCount = 16, kFinalStage = 3;

    /// Loads the saved tournament. Returns false if there is none, or if it is invalid.
    static bool Load();
    /// The player's nation, or 0.
    static int PlayerTeamId();
    /// Draws the first round.
    static void Start(int teamId, KitType kit, int kitId);
    static void Cancel();

    const std::vector<TournamentProgressMatch>& Matches() const { return save.matches; }
    std::vector<const TournamentProgressMatch*> MatchesPerStage(int stage) const;
    /// The tie that the player has to play next, or nullptr if there is none.
    const TournamentProgressMatch* NextMatch() const;
    /// The last stage that a team has reached, starting at 0, or -1 if the team isn't in the tournament.
    int GetStage(int teamId) const;
    bool PlayoffEnded() const;
    /// The id of the winning nation, or 0 until the final is over.
    int ChampionId() const;
    /// The nation of the player's current or last tournament, or 0 if there is none.
    int LastChosenTeamId() const { return save.stats.empty() ? 0 : save.stats.front().TeamId(); }
    /// A text about the player's next match, or about their final result.
    std::string NextStepText() const;
    /// A text about how far the player's nation got in the tournament.
    std::string FinalResultText() const;
    static std::string StageName(int stage);
    /// The stats of the player's nation, or nullptr for any other nation.
    TeamStats* GetStatsForTeam(int teamId);

    /// Records the player's game, and simulates all games before the next one. `wonShootout` is empty if there was no
    /// shoot-out. Returns false if the player has no game in this stage.
    bool ContinueProgress(int stage, int playerGoals, int opponentGoals, std::optional<bool> wonShootout);

    void SetCurrentKit(KitType type, int kitId, bool doSave) override;
    void GetCurrentKit(KitType& type, int& kitId) const override;

    std::string_view SaveFileName() const override { return Core::TournamentSaveFileName; }
    std::string_view ProgressIndexKey() const override { return Core::TournamentProgressIndexKey; }

private:
    bool IsSaveValid() const override;
    /// Simulates one game in each tie of a stage, from index `firstIndex` up to, but not including, `endIndex`.
    void SimulateMatches(int stage, size_t firstIndex, size_t endIndex);
    void StartStage(int stage);
    /// Simulates the ties that come before the player's tie in the bracket.
    void SimulateMatchesBefore(const TournamentProgressMatch& playerMatch);
    size_t IndexOf(const TournamentProgressMatch& match) const;
    void SimulateRemainingStages(int stage);
    void RequestEndScreen(bool isWon);
};

}  // namespace Corvane::KeldarFootball
