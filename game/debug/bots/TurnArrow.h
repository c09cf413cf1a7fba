#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"

namespace Corvane::KeldarFootball {

/// Aims a set piece by turning its arrow with the stick. Stops at `aim` or as close to it as the arrow can turn. `aim`
/// is yaw and elevation, in degrees.
Routine TurnArrow(SimulatedTouches& touches, Vec2 aim);

}  // namespace Corvane::KeldarFootball
