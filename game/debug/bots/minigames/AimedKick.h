#pragma once

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

class GapSight;

/// Kicks the ball of a free kick or a penalty so that it flies through a point, over what stands in between, as near as
/// the controls allow. He knows how a ball flies; `mostPower` is what the level allows for swipes. With a `gap` he
/// kicks as if nothing stood there, but waits for it once he has aimed.
Routine KickThrough(const LevelView& level, Vec3 mark, float mostPower = 1, GapSight* gap = nullptr);

}  // namespace Corvane::KeldarFootball
