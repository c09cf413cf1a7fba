#pragma once

#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// The report of a match with the player's team on this side. As in displayed results, the winner of a shoot-out has
/// one goal more.
inline MatchReport ReportOf(GameType type, TeamSide human, int mine, int theirs, std::optional<bool> wonShootout) {
    const auto place = [human](int his, int others) {
        return human == TeamSide::Home ? Score{his, others} : Score{others, his};
    };
    MatchReport report{.gameType = type, .playerSide = human};
    report.scoreWithoutShootout = place(mine - (wonShootout == true), theirs - (wonShootout == false));
    if (wonShootout) report.shootoutScore = *wonShootout ? place(5, 4) : place(4, 5);
    return report;
}

}  // namespace Corvane::KeldarFootball
