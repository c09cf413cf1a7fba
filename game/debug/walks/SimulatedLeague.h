#pragma once

#include "game/modes/MatchMode.h"
#include "game/modes/SeasonTable.h"

namespace Corvane::KeldarFootball {

/// Simulates a season or career match by match, without a pitch or a screen. Used to test a whole season, and by runs
/// that need one in progress.
class SimulatedLeague {
public:
    virtual ~SimulatedLeague() = default;
    static const SimulatedLeague& OfSeason();
    static const SimulatedLeague& OfCareer();

    /// Loads the saved season. Returns false if there is none to continue.
    virtual bool Load() const = 0;
    /// Starts a season with a club. If the player already has a career, starts its next season with their current club
    /// instead.
    virtual void StartSeason(int club) const = 0;
    /// The player's matches, ordered by round.
    virtual const std::vector<SeasonScheduleGame>& Games() const = 0;

    /// Simulates the player's next match, and saves its result as if it had been played. Returns false if saving
    /// failed.
    bool SimulateNextMatch() const;
    /// Prints the result of a match, or the start of a season if `game` is empty, with the player's current rank.
    /// Appends `suffix` to the line.
    void PrintStep(const SeasonScheduleGame& game, std::string_view suffix = {}) const;
    void PrintLastStep() const;
    /// Prints the player's matches, all tables and, for a career, its objectives.
    void PrintSeason() const;

protected:
    SimulatedLeague(GameType type, std::string_view name) : type(type), name(name) {}
    virtual int ClubId() const = 0;
    /// The player's row in the table, their rank, and the id of their league. `league` is 0 for a season.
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
