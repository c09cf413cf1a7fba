#pragma once

#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

class Game;

/// Counts the standing tackles of both teams, each once per animation.
class TackleCount {
public:
    struct Side {
        int begun = 0, won = 0;
    };
    Side ours, theirs;  ///< of the player's team, and of the opponents

    /// Call every frame.
    void Watch(const Game& game);

private:
    struct Tackle {
        bool runs = false, isWon = false;
    };
    std::vector<Tackle> tackles;  // one per footballer
};

}  // namespace Corvane::KeldarFootball
