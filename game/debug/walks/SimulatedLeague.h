#pragma once

#include "game/modes/MatchMode.h"
#include "game/modes/SeasonTable.h"

namespace Corvane::KeldarFootball {

/// Simulates the matches of a season or career instead of playing them on the pitch. Used by automated tests.
class SimulatedLeague {
public:
    virtual ~SimulatedLeague() = default;
    static const SimulatedLeague& ForSeasonMode();
    static const SimulatedLeague& ForCareerMode();

    /// Loads the saved season. Returns false if there is none to continue.
    virtual bool LoadSavedSeason() const = 0;
    /// Starts a season with the given club. If the player already has a career, starts its next season with their
    /// current club instead.
    virtual void StartSeason(int clubId) const = 0;
    /// The player's matches, ordered by round.
    virtual const std::vector<SeasonScheduleGame>& PlayerMatches() const = 0;

    /// Simulates the player's next match and saves the result. Returns false if saving failed.
    bool SimulateNextMatch() const;
    /// Prints the result of a match and the player's current rank, followed by `suffix`. If `match` is empty, prints
    /// the start of the season.
    void PrintMatchResult(const SeasonScheduleGame& match, std::string_view suffix = {}) const;
    void PrintLastMatchResult() const;
    /// Prints the player's matches, all tables and, in a career, the season's objectives.
    void PrintSeason() const;

protected:
    SimulatedLeague(GameType gameType, std::string_view modeName) : gameType(gameType), modeName(modeName) {}
    virtual int PlayerClubId() const = 0;
    /// The player's row in the table, rank and league id (0 if there is only one league).
    struct Standing {
        const SeasonProgressTeam& tableRow;
        int rank = 0, leagueId = 0;
    };
    virtual Standing CurrentStanding() const = 0;
    virtual void PrintTables() const = 0;
    void PrintTableRow(const SeasonProgressTeam& tableRow, int leagueId, int rank) const;

private:
    GameType gameType;
    std::string_view modeName;
};

}  // namespace Corvane::KeldarFootball
