#pragma once

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

class GapPredictor;

/// Takes a free kick or a penalty so that the ball flies through `mark` and over obstacles, as closely as the controls
/// allow. Uses the game's own ball physics. `maxPower` is the level's limit for swipes. If a `gap` is given, obstacles
/// are ignored, and the kick waits until the gap is free.
Routine KickThrough(const LevelView& level, Vec3 mark, float maxPower = 1, GapPredictor* gap = nullptr);

}  // namespace Corvane::KeldarFootball
