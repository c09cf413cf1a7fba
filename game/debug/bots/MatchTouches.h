#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"

namespace Corvane::KeldarFootball {

class Game;
class GameBase;

// Touches that every bot needs to get through a match.

/// Detects that the match is waiting for a tap.
class TapPrompt {
public:
    /// Call every frame. True once the match has waited for a moment, and shows nothing that a tap would cut short.
    bool ShouldTap(const Game& game);

private:
    float waitTime = 0;  // seconds
};

/// Continues a waiting match, by the button that ends a break or by a tap next to the controls.
Routine TapToContinue(SimulatedTouches& touches, const Game& game);

/// Takes a set piece: turns the arrow to `aim`, then holds Shoot.
Routine TakeKick(SimulatedTouches& touches, Vec2 aim);

/// Waits until the taker of the opponents' penalty runs up, or has taken it.
Routine AwaitRunUp(const GameBase& game);

}  // namespace Corvane::KeldarFootball
