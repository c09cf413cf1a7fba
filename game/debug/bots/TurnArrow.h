#pragma once

#include "game/debug/thumbs/Thumbs.h"

namespace Corvane::KeldarFootball {

/// Turns the arrow of a set piece with the stick, to a yaw and an elevation, as far as it goes.
Routine TurnArrow(Thumbs& thumbs, Vec2 aim);

}  // namespace Corvane::KeldarFootball
