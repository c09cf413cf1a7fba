#pragma once

#include "game/catalogue/modes/Cups.h"
#include "game/modes/MatchMode.h"
#include "game/modes/SeasonTable.h"

namespace Corvane::KeldarFootball {

/// A knockout tie between two teams.
struct CupTie {
    int round = 0;  ///< starts at 0
    int firstTeamId = 0, secondTeamId = 0;
    std::optional<Score> score = {};  ///< empty for the player's ties, which count as won
    int winnerId = 0;
};

/// The results of a simulated cup: its group tables and knockout ties.
struct CupDraw {
    std::vector<SeasonTable> groups;  ///< by group number, each sorted from first to last
    std::vector<CupTie> ties;         ///< in round order, ending with the final

    /// The id of the team's opponent in a round, or 0 if the team doesn't reach that round.
    int OpponentOf(int team, int round) const;
};

/// Simulates a whole cup. The player's team (`team`) is assumed to win all of its knockout ties; `playerGames` are its
/// group games.
CupDraw SimulateCup(const Cup& cup, int team, std::span<const SeasonScheduleGame> playerGames);

}  // namespace Corvane::KeldarFootball
