#pragma once

#include "game/modes/MatchMode.h"
#include "game/modes/SeasonTable.h"

namespace Corvane::KeldarFootball {

/// A season or career that advances without a pitch or a screen, for runs that simulate it or need one in progress.
class LeagueSteps {
public:
    virtual ~LeagueSteps() = default;
    static const LeagueSteps& OfSeason();
    static const LeagueSteps& OfCareer();

    /// Loads the saved season. Returns false if there is none to continue.
    virtual bool Load() const = 0;
    /// Starts a season with a club. In a career that has already finished a season, the player keeps their club
    /// instead.
    virtual void Begin(int club) const = 0;
    /// The player's matches, in the order of the rounds.
    virtual const std::vector<SeasonScheduleGame>& Games() const = 0;

    /// Simulates the player's next match, and reports it as if it had been played. Returns false if it couldn't be
    /// saved.
    bool SimulateNext() const;
    /// Prints a line for a step, which is a round or the start of the season, followed by `suffix`.
    void PrintStep(const SeasonScheduleGame& game, std::string_view suffix = {}) const;
    void PrintLastStep() const;
    /// Prints the player's matches, all tables and, for a career, its objectives.
    void PrintSeason() const;

protected:
    LeagueSteps(GameType type, std::string_view name) : type(type), name(name) {}
    virtual int Club() const = 0;
    /// The player's row in the table, and their rank. `league` is 0 for a season.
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
