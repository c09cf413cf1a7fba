#pragma once

#include "game/modes/MatchMode.h"
#include "game/modes/SeasonTable.h"

namespace Corvane::KeldarFootball {

/// A match in a club's history.
struct RealCareerProgressTeamMatch {
    static void Describe(Type<RealCareerProgressTeamMatch>& type);
    bool wasHome = false;
    int teamId = 0;  ///< the opponent
    int homeScore = 0, awayScore = 0;

    /// The outcome for the club.
    MatchOutcome Outcome() const;
};

/// A club's row in a career table, with all of its matches.
struct RealCareerProgressTeam : SeasonProgressTeam {
    static void Describe(Type<RealCareerProgressTeam>& type);
    int leagueId = 0;
    InsertionOrderedMap<RealCareerProgressTeamMatch> matches;  ///< by match number, from 1

    void ApplyGame(const SeasonScheduleGame& game);
    /// The outcomes of up to `maxCount` matches, newest first.
    std::vector<MatchOutcome> RecentOutcomes(int maxCount) const;
    void ResetStats();
};

/// Sorts clubs by points, goal difference, goals scored, games played and id.
struct RealCareerProgressComparer {
    bool operator()(const RealCareerProgressTeam& a, const RealCareerProgressTeam& b) const;
};

/// A league of the career. The clubs are sorted by position, or shuffled if the season hasn't started yet.
struct RealCareerProgressLeague {
    static void Describe(Type<RealCareerProgressLeague>& type);
    int leagueId = 0;  ///< 1 is the highest league
    std::vector<RealCareerProgressTeam> teams;

    const RealCareerProgressTeam* GetTeamById(int clubId) const;
    /// The club's position, starting at 1, or 0 if the club isn't in this league.
    int GetPosition(int clubId) const;
    std::vector<int> ClubIds() const;
    void Sort() { std::ranges::sort(teams, RealCareerProgressComparer()); }
    /// Shuffles the clubs for a new season, with the player's club near the middle of the table. `myClubId` is 0 if the
    /// player is in another league.
    void RandomizePositions(int myClubId);
};

}  // namespace Corvane::KeldarFootball
