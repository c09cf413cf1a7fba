#pragma once

#include "game/modes/SeasonScheduler.h"

namespace Corvane::KeldarFootball {

/// Pairs of seats, by clubs that are named after them: 100 sits at 0.
inline std::string Pairs(const std::vector<SeasonScheduleGame>& games) {
    std::string text;
    for (const SeasonScheduleGame& game : games) {
        text += std::to_string(game.homeTeamId - 100) + "-" + std::to_string(game.awayTeamId - 100) + " ";
    }
    return text;
}

}  // namespace Corvane::KeldarFootball
