#pragma once

#include "game/modes/MatchMode.h"
#include "game/modes/SeasonTable.h"

namespace Corvane::KeldarFootball {

/// Simulates the matches of a season or career without playing them on the pitch. Used by tests of a whole season, and
/// by runs that need a season in progress.
class SimulatedLeague {
public:
    virtual ~SimulatedLeague() = default;
    static const SimulatedLeague& OfSeason();
    static const SimulatedLeague& OfCareer();

    /// Loads the saved season. Returns false if there is none to continue.
    virtual bool Load() const = 0;
    /// Starts a season with `club`. If the player already has a career, starts its next season with their current club
    /// instead.
    virtual void StartSeason(int club) const = 0;
    /// Returns the player's matches, ordered by round.
    virtual const std::vector<SeasonScheduleGame>& Games() const = 0;

    /// Simulates the player's next match and saves the result. Returns false if saving failed.
    bool SimulateNextMatch() const;
    /// Prints the result of a match and the player's current rank, followed by `suffix`. If `game` is empty, prints the
    /// start of the season.
    void PrintStep(const SeasonScheduleGame& game, std::string_view suffix = {}) const;
    void PrintLastStep() const;
    /// Prints the player's matches, all tables and, in a career, the season's objectives.
    void PrintSeason() const;

protected:
    SimulatedLeague(GameType type, std::string_view name) : type(type), name(name) {}
    virtual int ClubId() const = 0;
    /// The player's row in the table, their rank, and the id of their league (0 if there is only one league).
    struct Standing {
        const SeasonProgressTeam& row;
        int rank = 0, league = 0;
    };
    virtual Standing CurrentStanding() const = 0;
    virtual void PrintTables() const = 0;
    void PrintRow(const SeasonProgressTeam& row, int league, int rank) const;

private:
    GameType type;
    std::string_view name;
};

}  // namespace Corvane::KeldarFootball
