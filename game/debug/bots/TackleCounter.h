#pragma once

#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

class Game;

/// Counts the standing tackles of both teams. Each tackle animation counts once.
class TackleCounter {
public:
    struct TeamTackles {
        int attempted = 0, won = 0;
    };
    TeamTackles ownTeam, opponents;  ///< tackles by the player's team, and by the opponents

    /// Call every frame.
    void Update(const Game& game);

private:
    struct Tackle {
        bool isRunning = false, isWon = false;
    };
    std::vector<Tackle> tackles;  // one per footballer
};

}  // namespace Corvane::KeldarFootball
