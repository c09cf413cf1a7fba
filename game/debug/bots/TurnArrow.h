#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"

namespace Corvane::KeldarFootball {

/// Turns the arrow of a set piece with the stick, as far as the arrow can turn. `aim` is yaw and elevation in degrees.
Routine TurnArrow(SimulatedTouches& touches, Vec2 aim);

}  // namespace Corvane::KeldarFootball
