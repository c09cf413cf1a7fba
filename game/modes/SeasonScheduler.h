#pragma once

#include <optional>
#include <span>

#include "game/foundation/saves/InsertionOrderedMap.h"

namespace Corvane::KeldarFootball {

/// A game of a league, cup or knockout competition, as displayed in fixture lists.
class IScheduledGame {
public:
    virtual ~IScheduledGame() = default;
    virtual int Round() const = 0;  ///< starts at 1
    virtual int HomeTeamId() const = 0;
    virtual int AwayTeamId() const = 0;
};

/// A league game. The field names are used as keys in save files.
struct SeasonScheduleGame : IScheduledGame {
    static void Describe(Type<SeasonScheduleGame>& type);
    SeasonScheduleGame() = default;
    SeasonScheduleGame(int round, int homeId, int awayId) : round(round), homeTeamId(homeId), awayTeamId(awayId) {}

    int round = 0;  ///< starts at 1; 0 if the game doesn't belong to a schedule
    int homeTeamId = 0, awayTeamId = 0;
    int homeScore = 0, awayScore = 0;
    bool wasPlayed = false;
    int group = 0;  ///< group of a cup; not saved

    int Round() const override { return round; }
    int HomeTeamId() const override { return homeTeamId; }
    int AwayTeamId() const override { return awayTeamId; }
    void SetScore(int home, int away);
    bool HasTeam(int teamId) const { return teamId == homeTeamId || teamId == awayTeamId; }
    /// True if one of the teams has a bye, so that no game takes place.
    bool IsDummy() const { return homeTeamId == 0 || awayTeamId == 0; }
    /// Whether this game has the same round, home team and away team as `fixture`, and a valid score.
    bool IsSameFixture(const std::optional<SeasonScheduleGame>& fixture) const;
};

/// The game of a round, or nullptr if there is none. `games` must contain one game per round, in order.
SeasonScheduleGame* FindGameByRound(std::vector<SeasonScheduleGame>& games, int round);
const SeasonScheduleGame* NextUnplayedGame(const std::vector<SeasonScheduleGame>& games);

/// Schedules the games of a league with the circle method: the first team keeps its slot, and all others rotate by one
/// slot each round.
class SeasonScheduler {
public:
    static void Describe(Type<SeasonScheduler>& type);
    SeasonScheduler() = default;
    /// `teamCount` must be even. `legCount` is the number of games between each pair of teams, 1 or 2.
    SeasonScheduler(int teamCount, int legCount) : numTeams(teamCount), numMutualMatches(legCount) {}

    /// Assigns the next free slot to a team. Does nothing if all slots are taken.
    void AddTeam(int teamId);
    /// Replaces all teams. Ignores teams beyond the number of slots.
    void SetTeams(std::span<const int> teamIds);

    int NumTeams() const { return numTeams; }
    int NumRounds() const { return numMutualMatches * (numTeams - 1); }
    bool IsEmpty() const { return slotToId.IsEmpty(); }
    bool HasTeam(int teamId) const { return idToSlot.Find(teamId); }
    /// True if every slot has a team and no team has two slots.
    bool IsValid() const;

    /// The initial slot of the team that occupies `slot` in this round.
    int SlotForRound(int slot, int round) const;
    /// A team's game in a round, or nullopt if the team isn't in the league. Teams usually alternate between home and
    /// away games.
    std::optional<SeasonScheduleGame> GetGameForRound(int teamId, int round) const;

    // The games of all teams in this round or, for GetAllGamesUntil, in all rounds up to it. Unlike in GetGameForRound,
    // teams don't alternate between home and away games.
    std::vector<SeasonScheduleGame> GetGamesPerRound(int round) const;
    std::vector<SeasonScheduleGame> GetAllGamesUntil(int round) const;
    /// All games that take place between two games of `teamId`, excluding those two. If `fromGame` is nullptr, starts
    /// with the first round. If `toGame` is nullptr, ends with the round of `fromGame`.
    std::vector<SeasonScheduleGame> GetAllGamesUntil(const SeasonScheduleGame* fromGame,
                                                     const SeasonScheduleGame* toGame, int teamId) const;

protected:
    int TeamIdAt(int slot) const;

    int numTeams = 0, numMutualMatches = 1;
    InsertionOrderedMap<int> idToSlot, slotToId;
};

}  // namespace Corvane::KeldarFootball
