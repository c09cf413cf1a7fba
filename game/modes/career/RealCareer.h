#pragma once

#include "game/modes/career/RealCareerProgress.h"
#include "game/modes/career/RealCareerSchedule.h"

namespace Corvane::KeldarFootball {

struct TrophyDefinition;

/// The current value of a season objective, such as a number of goals, and the footballer that it refers to, if any.
struct SeasonObjectiveProgress {
    int value = 0;
    const TeamPlayerDefinition* footballer = nullptr;
};

/// Manages the league career: ten leagues of ten clubs, which meet twice per season. The player plays 18 matches, and
/// all others are simulated. Every operation saves its changes in a single transaction.
class RealCareer {
public:
    static constexpr int kLeagueCount = 10, kClubsPerLeague = 10;

    /// Loads the saved career. Returns false if there is none, or if it is invalid.
    static bool Load();
    /// The player's club, or 0.
    static int PlayerClubId();
    /// Starts a career with this club in the lowest league. Returns false if the club doesn't exist.
    static bool Start(int clubId);
    static void Cancel();
    /// Saves the career. Call this after changing which items the club owns or uses.
    static void Save();

    /// Records the result of the player's next match, and sets the coins and the man of the match in `summary`.
    /// Returns false if the report belongs to a different match.
    static bool RecordResult(const MatchReport& report, PeriodSummary& summary);
    /// The league in which a club plays next season after finishing at `position`.
    static int NextLeagueId(int leagueId, int position);
    /// The player's league in the next season, according to the current table.
    static int PlayerNextLeagueId();
    /// The trophy for winning the highest league if the player's club currently leads that league, otherwise nullptr.
    static const TrophyDefinition* EarnedTrophy();
    /// Promotes and relegates clubs, claims all unclaimed rewards and creates new objectives. Returns the coins from
    /// the rewards, or 0 if the season isn't over.
    static int StartNewSeason();

    // ---- Objectives ----

    using Objective = RealCareerSeasonObjectiveProgressItem;
    static const RealCareerSeasonObjectiveDefinition* DefinitionOf(const Objective& objective);
    /// An objective's current value, or nullopt if the objective is unknown.
    static std::optional<SeasonObjectiveProgress> ProgressOf(const Objective& objective);
    enum class ObjectiveState { Open, Completed, Failed };
    /// The state of an objective. It stays Open as long as the remaining games can change the outcome.
    static ObjectiveState StateOf(const RealCareerSeasonObjectiveDefinition& definition,
                                  const SeasonObjectiveProgress& progress, bool isSeasonOver);
    /// Claims the reward for a completed objective. Returns the coins, or 0 if there is nothing to claim.
    static int ClaimReward(Objective& objective);

private:
    static bool ContinueProgress(const MatchReport& report);
    static void SimulateOtherGames(const SeasonScheduleGame* fromGame, const SeasonScheduleGame* toGame);
    static MatchCoins CoinsFor(const MatchReport& report, int manOfTheMatchId);
    static void EvaluateObjectives();
    static void EndSeason();
};

}  // namespace Corvane::KeldarFootball
