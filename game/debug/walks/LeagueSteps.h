#pragma once

#include "game/modes/SeasonScheduler.h"

namespace Corvane::KeldarFootball {

/// The season without pitch and screen: for runs that play it out, and for whoever wants to find one that has begun.
struct LeagueSteps {
    /// Draws the player's next match and reports it as one that was played. False if the disk refuses.
    static bool PlayNext();
    /// One line for a step: a round, or the beginning. `more` stands behind it.
    static void TellStep(const SeasonScheduleGame& game, std::string_view more = {});
    /// The last step that was made.
    static void TellLastStep();
    /// All of his matches, and the table.
    static void TellSeason();
};

}  // namespace Corvane::KeldarFootball
