#pragma once

#include "game/debug/thumbs/Thumbs.h"

namespace Corvane::KeldarFootball {

class Game;
class GameBase;

// What a match asks of every hand, however its owner plays.

/// Notices that the match waits for a tap.
class TapWatch {
public:
    /// Once it has waited for a moment, and nothing is shown that a tap would cut off.
    bool IsDue(const Game& game);

private:
    float waited = 0;  // seconds
};

/// What lets the match go on: the button that ends a break, or a tap where nothing can be pressed.
Routine TapToGoOn(Thumbs& thumbs, const Game& game);

/// Turns the arrow there, then holds the button.
Routine TakeKick(Thumbs& thumbs, Vec2 aim);

/// Until their penalty is on its way, or was taken.
Routine AwaitRunUp(const GameBase& game);

}  // namespace Corvane::KeldarFootball
