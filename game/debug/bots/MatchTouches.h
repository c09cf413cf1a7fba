#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"

namespace Corvane::KeldarFootball {

class Game;
class GameBase;

// Touches that every bot needs to get through a match.

/// Detects when the match is waiting for the player to tap.
class TapPromptDetector {
public:
    /// Call every frame. Returns true once the match has been waiting for a tap for 0.3 s, not counting the time for
    /// which a banner or result is displayed.
    bool ShouldTap(const Game& game);

private:
    float waitTime = 0;  // in seconds
};

/// Taps to continue a match that is waiting for the player: the Continue button during a break, otherwise an empty part
/// of the screen.
Routine TapToContinue(SimulatedTouches& touches, const Game& game);

/// Takes a set piece: turns the aiming arrow to `aim` (yaw and elevation in degrees), then holds the Shoot button.
Routine TakeKick(SimulatedTouches& touches, Vec2 aim);

/// Waits until the opponent who takes a penalty starts his run-up. Returns immediately if there is no penalty to save.
Routine AwaitRunUp(const GameBase& game);

}  // namespace Corvane::KeldarFootball
