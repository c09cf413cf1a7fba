#pragma once

#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

class Game;

/// Counts standing tackles of both sides. Each counts once, from its clip's begin to its end.
class TackleCount {
public:
    struct Side {
        int begun = 0, won = 0;
    };
    Side ours, theirs;  ///< of the human's team, of the computer's

    /// Once a frame.
    void Watch(const Game& game);

private:
    struct Tackle {
        bool runs = false, isWon = false;
    };
    std::vector<Tackle> tackles;  // for each footballer
};

}  // namespace Corvane::KeldarFootball
