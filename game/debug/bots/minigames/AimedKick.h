#pragma once

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

/// Kicks the ball of a free kick or a penalty so that it flies through a point, as near as the controls allow. He knows
/// how hard and how high that must be, as somebody does who has played for a while;
/// `mostPower` is what the level allows from the penalty spot.
Routine KickThrough(const LevelView& level, Vec3 mark, float mostPower = 1);

}  // namespace Corvane::KeldarFootball
