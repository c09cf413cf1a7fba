#pragma once

#include "game/catalogue/modes/Cups.h"
#include "game/modes/MatchMode.h"
#include "game/modes/SeasonTable.h"

namespace Corvane::KeldarFootball {

/// Two teams of which one goes on.
struct CupTie {
    int round = 0;  ///< from 0
    int first = 0, second = 0;
    std::optional<Goals> score = {};  ///< none: the player's own, which he is taken to win
    int winner = 0;
};

/// A cup that is played out around the player.
struct CupDraw {
    std::vector<SeasonTable> groups;  ///< in their order, each from its winner to its last
    std::vector<CupTie> ties;         ///< round by round; the final is the last

    /// 0 for a round that he does not reach.
    int OpponentOf(int team, int round) const;
};

/// `his`: the games of the player's team in its group. All others are drawn anew each time.
CupDraw DrawCup(const Cup& cup, int team, std::span<const SeasonScheduleGame> his);

}  // namespace Corvane::KeldarFootball
