#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"

namespace Corvane::KeldarFootball {

class Game;
class GameBase;

// Touches that every bot needs to get through a match.

/// Detects that the match is waiting for a tap.
class TapWatch {
public:
    /// Call every frame. True once the match has waited for a moment, and a tap wouldn't cut anything short.
    bool IsDue(const Game& game);

private:
    float waited = 0;  // seconds
};

/// Lets a waiting match continue, by the button that ends a break or a tap beside all controls.
Routine TapToGoOn(SimulatedTouches& thumbs, const Game& game);

/// Takes a set piece: turns the arrow to `aim`, then holds Shoot.
Routine TakeKick(SimulatedTouches& thumbs, Vec2 aim);

/// Waits until the taker of the opponents' penalty runs up, or has taken it.
Routine AwaitRunUp(const GameBase& game);

}  // namespace Corvane::KeldarFootball
