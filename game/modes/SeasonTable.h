#pragma once

#include "game/modes/SeasonScheduler.h"

namespace Corvane::KeldarFootball {

/// A row of a league table. The field names are used as keys in save files.
struct SeasonProgressTeam {
    static void Describe(Type<SeasonProgressTeam>& type);
    int clubId = 0;  ///< 0 for the placeholder opponent of a bye, which is always sorted last
    int numWins = 0, numLoses = 0, numDraws = 0;
    int goalsForward = 0, goalsAgainst = 0;
    int groupNum = 0;  ///< group of a cup; not saved

    int NumMatches() const { return numWins + numDraws + numLoses; }
    int NumPoints() const { return 3 * numWins + numDraws; }
    int GoalDiff() const { return goalsForward - goalsAgainst; }
    /// Adds the result of a game to the club's totals. Does nothing if the club didn't play in it.
    void ApplyGame(const SeasonScheduleGame& game);
    /// Whether the row's totals match the results of these games.
    bool MatchesResults(std::span<const SeasonScheduleGame> games) const;
};

/// Sorts a table by points, games played, goal difference and goals scored. Clubs that haven't played yet are sorted by
/// name.
struct SeasonProgressComparer {
    bool operator()(const SeasonProgressTeam& a, const SeasonProgressTeam& b) const;
};

/// The rows of a league, leader first.
using SeasonTable = std::vector<SeasonProgressTeam>;
void SortTable(SeasonTable& table);
/// A club's row, or nullptr if the club isn't in the table.
SeasonProgressTeam* FindRow(SeasonTable& table, int clubId);
const SeasonProgressTeam* FindRow(const SeasonTable& table, int clubId);
/// The club's position, starting at 1, or 0 if the club isn't in the table.
int PositionInTable(const SeasonTable& table, int clubId);
/// Adds a result to the rows of both teams, without sorting the table. Returns false if one of the teams is missing.
bool ApplyGameResult(SeasonTable& table, const SeasonScheduleGame& game);
/// Simulates a game between AI teams and adds its result to the table. Returns false if one of the teams isn't in the
/// table.
bool AutoPlayGame(SeasonTable& table, SeasonScheduleGame& game);

/// A localized text for a position, such as "Place: 3".
std::string PlaceToFullText(int position, std::string_view prefixKey = "season_finish_prefix",
                            std::string_view suffixKey = "season_finish_affix");
/// The name of a group, such as "Group B" for 2.
std::string GroupNumToFullName(int group);

}  // namespace Corvane::KeldarFootball
