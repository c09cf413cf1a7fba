#pragma once

#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// What a match reports that the player has played on one side or the other. Whoever won a shoot-out has one goal more,
/// as results are shown.
inline MatchReport ReportOf(GameType type, TeamSide human, int mine, int theirs, std::optional<bool> wonShootout) {
    const auto place = [human](int his, int others) {
        return human == TeamSide::Home ? Goals{his, others} : Goals{others, his};
    };
    MatchReport report{.type = type, .human = human};
    report.goals = place(mine - (wonShootout == true), theirs - (wonShootout == false));
    if (wonShootout) report.penalties = *wonShootout ? place(5, 4) : place(4, 5);
    return report;
}

}  // namespace Corvane::KeldarFootball
