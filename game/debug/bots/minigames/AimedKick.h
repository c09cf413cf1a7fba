#pragma once

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

/// Kicks the ball of a free kick or a penalty so that it flies through a point, over what stands in between, as near as
/// the controls allow. He knows how a ball flies; `mostPower` is what the level allows for swipes.
Routine KickThrough(const LevelView& level, Vec3 mark, float mostPower = 1);

}  // namespace Corvane::KeldarFootball
