#pragma once

#include "game/debug/thumbs/Thumbs.h"

namespace Corvane::KeldarFootball {

/// Turns the arrow of a set piece with the stick, as far as it goes. `aim` is yaw and elevation in degrees.
Routine TurnArrow(Thumbs& thumbs, Vec2 aim);

}  // namespace Corvane::KeldarFootball
