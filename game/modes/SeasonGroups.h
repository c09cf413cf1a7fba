#pragma once

#include "game/modes/SeasonTable.h"

namespace Corvane::KeldarFootball {

/// A group with its table and fixtures. If the number of teams is odd, one team has a bye in each round.
class SeasonProgressGroup {
public:
    /// Groups are numbered from 1. Each pair of teams meets once or twice.
    SeasonProgressGroup(int number, int teamCount, int legs = 2);

    /// Adds a team, unless the group is full.
    void AddTeam(int id);
    /// Computes the fixtures of the player's team. Call this once all teams have been added. A team that has a bye is
    /// paired with team 0.
    void UpdateGroup(int myTeam);

    int GroupNum() const { return number; }
    const SeasonTable& Teams() const { return teams; }
    const SeasonScheduler& Scheduler() const { return scheduler; }
    bool IsFull() const { return int(teams.size()) == scheduler.NumTeams(); }
    bool IsMyGroup(int id) const { return id > 0 && FindRow(teams, id); }
    bool AllMatchesFinished() const;

    /// The fixtures of the player's team, one per round. Empty if the team is not in this group.
    const std::vector<SeasonScheduleGame>& Games() const { return games; }
    /// The fixtures of the player's team, without the rounds in which it has a bye.
    std::vector<SeasonScheduleGame> AllGames() const;

    // See the functions of the same name in SeasonTable.h.
    bool AutoPlayGame(SeasonScheduleGame& game) { return KeldarFootball::AutoPlayGame(teams, game); }
    bool ApplyGameResult(const SeasonScheduleGame& game) { return KeldarFootball::ApplyGameResult(teams, game); }
    void Sort() { SortTable(teams); }

    /// The team ids, one per line.
    std::string ToText() const;

private:
    int number;
    bool isOddNumberOfTeams;
    SeasonTable teams;
    std::vector<SeasonScheduleGame> games;
    SeasonScheduler scheduler;
};

/// All groups of a competition. Two teams of each group advance.
class SeasonProgressGroups {
public:
    SeasonProgressGroups(int groupCount, int teamsPerGroup, int myTeam);

    /// Adds a team to the next group in turn. Returns false and changes nothing if that group is full.
    bool AddTeam(int id);
    /// Calls UpdateGroup for every group. Call this once all teams have been added.
    void Update();

    const std::vector<SeasonProgressGroup>& Groups() const { return groups; }
    int NumQualifiers() const { return int(groups.size()) * 2; }
    /// The group of a team, or nullptr.
    const SeasonProgressGroup* MyGroup(int team) const;
    bool IsFinished() const { return std::ranges::all_of(groups, &SeasonProgressGroup::AllMatchesFinished); }

    /// Simulates a game in its group. Returns false if there is no such group.
    bool AutoPlayGame(SeasonScheduleGame& game);
    /// Adds a result to the group that contains both teams. Returns false if there is no such group.
    bool ApplyGameResult(const SeasonScheduleGame& game);
    void Sort() { std::ranges::for_each(groups, &SeasonProgressGroup::Sort); }

    /// All games between a team's fixtures in two rounds, in playing order. If `fromRound` is 0, they start with the
    /// first game. If `toRound` is 0, they end with the last. Empty if the team isn't in any group.
    std::vector<SeasonScheduleGame> GetAllGamesUntil(int fromRound, int toRound, int team) const;
    std::string ToText() const;

private:
    std::vector<SeasonProgressGroup> groups;
    int myTeam;
    size_t nextGroup = 0;  ///< index of the group that gets the next team
};

}  // namespace Corvane::KeldarFootball
