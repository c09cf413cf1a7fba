#pragma once

#include <optional>
#include <span>

#include "game/foundation/saves/SavedMap.h"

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
    SeasonScheduleGame(int round, int home, int away) : round(round), homeTeamId(home), awayTeamId(away) {}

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
    /// True if this is a bye for one of the teams instead of a real game.
    bool IsDummy() const { return homeTeamId == 0 || awayTeamId == 0; }
    /// True if this game is the scheduled fixture, regardless of its result.
    bool MatchesFixture(const std::optional<SeasonScheduleGame>& fixture) const;
};

/// Searches the fixtures of one club, which must be in round order. Returns nullptr if there is no such game.
SeasonScheduleGame* FindGameByRound(std::vector<SeasonScheduleGame>& games, int round);
const SeasonScheduleGame* NextUnplayedGame(const std::vector<SeasonScheduleGame>& games);

/// The fixtures of a league, computed with the circle method: the first team keeps its slot, and all others move on by
/// one each round. Only the slots are stored; games are computed on demand.
class SeasonScheduler {
public:
    static void Describe(Type<SeasonScheduler>& type);
    SeasonScheduler() = default;
    /// `teams` must be even. Each pair meets once or twice.
    SeasonScheduler(int teams, int legs) : numTeams(teams), numMutualMatches(legs) {}

    /// Assigns the next free slot to a team. Ignored if all slots are taken.
    void AddTeam(int id);
    /// Assigns the slots to these teams, in order. Extra teams are ignored.
    void SetTeams(std::span<const int> ids);

    int NumTeams() const { return numTeams; }
    int NumRounds() const { return numMutualMatches * (numTeams - 1); }
    bool IsEmpty() const { return slotToId.IsEmpty(); }
    bool HasTeam(int id) const { return idToSlot.Find(id); }
    /// True if every slot has a team and no team has two slots.
    bool IsValid() const;

    /// The original slot of the team that occupies `slot` in a round.
    int SlotForRound(int slot, int round) const;
    /// A team's game in a round, or empty if the team isn't in the league. Home and away usually alternate from round
    /// to round.
    std::optional<SeasonScheduleGame> GetGameForRound(int team, int round) const;

    // All games, for simulating results. Unlike in GetGameForRound, home and away don't alternate.
    std::vector<SeasonScheduleGame> GetGamesPerRound(int round) const;
    std::vector<SeasonScheduleGame> GetAllGamesUntil(int round) const;
    /// All games between two games of a team, exclusive. If `from` is nullptr, they start with the first round. If `to`
    /// is nullptr, they end with the round of `from`.
    std::vector<SeasonScheduleGame> GetAllGamesUntil(const SeasonScheduleGame* from, const SeasonScheduleGame* to,
                                                     int team) const;

protected:
    int TeamAt(int slot) const;

    int numTeams = 0, numMutualMatches = 1;
    SavedMap<int> idToSlot, slotToId;
};

}  // namespace Corvane::KeldarFootball
