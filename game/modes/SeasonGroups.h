#pragma once

#include "game/modes/SeasonTable.h"

namespace Corvane::KeldarFootball {

/// A group with its table and fixtures. If the number of teams is odd, one of them has a bye in each round.
class SeasonProgressGroup {
public:
    /// `number` starts at 1. `legCount` is the number of games between each pair of teams, 1 or 2.
    SeasonProgressGroup(int number, int teamCount, int legCount = 2);

    /// Adds a team, unless the group is full.
    void AddTeam(int teamId);
    /// Creates the fixtures of the player's team. Call this after adding all teams. In rounds in which the team has a
    /// bye, the opponent's id is 0.
    void UpdateGroup(int myTeam);

    int GroupNum() const { return number; }
    const SeasonTable& Teams() const { return teams; }
    const SeasonScheduler& Scheduler() const { return scheduler; }
    bool IsFull() const { return int(teams.size()) == scheduler.NumTeams(); }
    bool IsMyGroup(int teamId) const { return teamId > 0 && FindRow(teams, teamId); }
    bool AllMatchesFinished() const;

    /// The fixtures of the player's team, one per round. Empty if the team is not in this group.
    const std::vector<SeasonScheduleGame>& GamesIncludingByes() const { return games; }
    /// The fixtures of the player's team, without the rounds in which it has a bye.
    std::vector<SeasonScheduleGame> AllGames() const;

    // These functions call their namesakes in SeasonTable.h with this group's table.
    bool AutoPlayGame(SeasonScheduleGame& game) { return KeldarFootball::AutoPlayGame(teams, game); }
    bool ApplyGameResult(const SeasonScheduleGame& game) { return KeldarFootball::ApplyGameResult(teams, game); }
    void Sort() { SortTable(teams); }

    /// The team ids, one per line.
    std::string ToString() const;

private:
    int number;
    bool isOddNumberOfTeams;
    SeasonTable teams;
    std::vector<SeasonScheduleGame> games;
    SeasonScheduler scheduler;
};

/// All groups of a competition. The top two teams of each group advance.
class SeasonProgressGroups {
public:
    SeasonProgressGroups(int groupCount, int teamsPerGroup, int myTeam);

    /// Adds a team to the next group in turn. Returns false if that group is full.
    bool AddTeam(int teamId);
    /// Updates the fixtures of all groups. Call this after adding all teams.
    void Update();

    const std::vector<SeasonProgressGroup>& Groups() const { return groups; }
    int NumQualifiers() const { return int(groups.size()) * 2; }
    /// The group of a team, or nullptr.
    const SeasonProgressGroup* MyGroup(int teamId) const;
    bool IsFinished() const { return std::ranges::all_of(groups, &SeasonProgressGroup::AllMatchesFinished); }

    /// Simulates a game, and adds its result to the table of its group. Returns false if `game.group` is invalid.
    bool AutoPlayGame(SeasonScheduleGame& game);
    /// Adds a result to the table of the group that contains both teams. Returns false if there is no such group.
    bool ApplyGameResult(const SeasonScheduleGame& game);
    void Sort() { std::ranges::for_each(groups, &SeasonProgressGroup::Sort); }

    /// The games of all groups between two games of `teamId`, given by their rounds. Pass 0 as `fromRound` to start
    /// with the first game, or as `toRound` to end with the last one.
    std::vector<SeasonScheduleGame> GetAllGamesUntil(int fromRound, int toRound, int teamId) const;
    std::string ToString() const;

private:
    std::vector<SeasonProgressGroup> groups;
    int myTeam;
    size_t nextGroupIndex = 0;  ///< index of the group that gets the next team
};

}  // namespace Corvane::KeldarFootball
