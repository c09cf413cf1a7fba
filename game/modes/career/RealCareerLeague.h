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

/// A row of a career table, with the matches that it summarises.
struct RealCareerProgressTeam : SeasonProgressTeam {
    static void Describe(Type<RealCareerProgressTeam>& type);
    int leagueId = 0;
    SavedMap<RealCareerProgressTeamMatch> matches;  ///< by match number, from 1

    void ApplyGame(const SeasonScheduleGame& game);
    /// The outcomes of up to `maxCount` matches, newest first.
    std::vector<MatchOutcome> RecentOutcomes(int maxCount) const;
    void ResetStats();
};

/// True if row `a` ranks above row `b`: by points, goal difference, goals scored and games played, then by the lower
/// id.
struct RealCareerProgressComparer {
    bool operator()(const RealCareerProgressTeam& a, const RealCareerProgressTeam& b) const;
};

/// A league of the career. Its clubs are sorted by position, or in random order before the first games of a season.
struct RealCareerProgressLeague {
    static void Describe(Type<RealCareerProgressLeague>& type);
    int leagueId = 0;  ///< 1 is the highest league
    std::vector<RealCareerProgressTeam> teams;

    const RealCareerProgressTeam* GetTeamById(int clubId) const;
    /// The club's position from 1, or 0 if it is not in this league.
    int GetPosition(int clubId) const;
    std::vector<int> ClubIds() const;
    void Sort() { std::ranges::sort(teams, RealCareerProgressComparer()); }
    /// Shuffles the clubs for a new season, and puts the player's club near the middle of the table. `myClub` is the
    /// player's club, or 0 if it is in another league.
    void RandomizePositions(int myClub);
};

}  // namespace Corvane::KeldarFootball
