#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"

namespace Corvane::KeldarFootball {

/// Turns the aiming arrow of a set piece with the stick until it points to `aim` (yaw and elevation in degrees), or as
/// close to it as the arrow can turn.
Routine TurnArrow(SimulatedTouches& touches, Vec2 aim);

}  // namespace Corvane::KeldarFootball
