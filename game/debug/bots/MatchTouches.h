#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"

namespace Corvane::KeldarFootball {

class Game;
class GameBase;

// Touches that every bot needs to get through a match.

/// Detects that the match is waiting for a tap.
class TapPrompt {
public:
    /// Returns true if the match has been waiting for a tap for 0.3 s, and nothing is displayed that the tap would
    /// skip. Call every frame.
    bool ShouldTap(const Game& game);

private:
    float waitTime = 0;  // in seconds
};

/// Continues a match that is waiting. Taps the button that ends a break or, outside breaks, a point without controls.
Routine TapToContinue(SimulatedTouches& touches, const Game& game);

/// Takes a set piece: turns the arrow to `aim`, then holds the Shoot button. `aim` is yaw and elevation, in degrees.
Routine TakeKick(SimulatedTouches& touches, Vec2 aim);

/// Waits until the opponent who takes a penalty starts his run-up. Returns immediately if no penalty is waiting to be
/// taken.
Routine AwaitRunUp(const GameBase& game);

}  // namespace Corvane::KeldarFootball
