#pragma once

#include "game/modes/SeasonScheduler.h"

namespace Corvane::KeldarFootball {

/// Lists games as pairs of positions, such as "0-3 1-2 ". Club 100 has position 0.
inline std::string Pairs(const std::vector<SeasonScheduleGame>& games) {
    std::string text;
    for (const SeasonScheduleGame& game : games) {
        text += std::to_string(game.homeTeamId - 100) + "-" + std::to_string(game.awayTeamId - 100) + " ";
    }
    return text;
}

}  // namespace Corvane::KeldarFootball
