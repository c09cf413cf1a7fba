#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"

namespace Corvane::KeldarFootball {

class Game;
class GameBase;

// Touches that all bots need to get through a match.

/// Detects that the match is waiting for a tap.
class TapPrompt {
public:
    /// Call every frame. Returns true once the match has been waiting briefly, and shows nothing that a tap would skip.
    bool ShouldTap(const Game& game);

private:
    float waitTime = 0;  // in seconds
};

/// Continues a waiting match, with the button that ends a break or with a tap away from the controls.
Routine TapToContinue(SimulatedTouches& touches, const Game& game);

/// Takes a set piece: turns the arrow to `aim`, then holds Shoot.
Routine TakeKick(SimulatedTouches& touches, Vec2 aim);

/// Waits until the taker of the opponents' penalty starts his run-up, or has already taken it.
Routine AwaitRunUp(const GameBase& game);

}  // namespace Corvane::KeldarFootball
