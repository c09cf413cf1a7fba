#pragma once

#include "game/foundation/saves/InsertionOrderedMap.h"
#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// A footballer's accumulated stats in a competition. The field names are used as keys in save files.
class PlayerStats {
public:
    static void Describe(Type<PlayerStats>& type);
    PlayerStats() = default;
    explicit PlayerStats(int playerId) : playerId(playerId) {}

    int PlayerId() const { return playerId; }
    int MatchesPlayed() const { return matchesPlayed; }
    int Goals() const { return goals; }
    int Assists() const { return assists; }
    int Hattricks() const { return hattricks; }
    int OwnGoals() const { return ownGoals; }
    float AverageRating() const { return avgRating; }

    void AddMatchPlayed() { ++matchesPlayed; }
    /// Adds the stats of a match to the totals. Every three goals in a match count as a hat-trick. If
    /// `addMatchesPlayed` is true, also increments the number of matches played.
    void AddMatchStats(int goals, int assists, int ownGoals, bool addMatchesPlayed);

    /// A footballer's performance in a match, from which his rating is computed.
    struct MatchPerformance {
        TeamPositionType role = TeamPositionType::UFO;
        MatchOutcome outcome = MatchOutcome::Drawn;
        int teamGA = 0, teamGF = 0;
        int assists = 0, goals = 0;
        int gkSaves = 0;  ///< saves by his team's goalkeeper
    };
    /// Rates the footballer's performance in a match, and includes it in his average. Returns the rating, 1 to 10. Call
    /// AddMatchStats for the same match first.
    float AddRating(const MatchPerformance& performance);

private:
    int playerId = 0, matchesPlayed = 0, goals = 0, assists = 0, hattricks = 0, ownGoals = 0;
    float avgRating = 0;
};

/// The footballer with the best rating in a match. `playerId` is 0 if there is none.
struct ManOfTheMatch {
    int playerId = 0;
    float rating = 0;
};

/// The stats of a team's footballers in one competition.
class TeamStats {
public:
    static void Describe(Type<TeamStats>& type);
    TeamStats() = default;
    TeamStats(int teamId, GameType gameType) : teamId(teamId), gameType(gameType) {}

    int TeamId() const { return teamId; }
    void AddPlayer(int playerId);
    /// A footballer's stats, or nullptr if he isn't in the team.
    PlayerStats* GetStatsForPlayer(int playerId) { return playerStats.Find(playerId); }
    const PlayerStats* GetStatsForPlayer(int playerId) const { return playerStats.Find(playerId); }
    const InsertionOrderedMap<PlayerStats>& AllPlayerStats() const { return playerStats; }

    /// Adds a match to the stats of the footballers who played for `side`. Returns false if none of them belongs to
    /// this team.
    bool AddMatch(const MatchReport& report, TeamSide side);
    /// Like AddMatch, but also rates the footballers. Updates `manOfTheMatch` if one of them has a better rating and
    /// his team hasn't lost.
    bool AddMatchAndRatePlayers(const MatchReport& report, TeamSide side, ManOfTheMatch& manOfTheMatch);

private:
    int teamId = 0;
    GameType gameType = GameType::Unknown;
    InsertionOrderedMap<PlayerStats> playerStats;
};

}  // namespace Corvane::KeldarFootball
