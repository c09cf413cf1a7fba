#pragma once

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

class KickScheduler;

/// Takes a free kick or a penalty that clears all obstacles and passes through `target`, or as close to it as possible.
/// `maxPower` is the level's limit for the power of swipes. If `scheduler` is set, obstacles are ignored, and the kick
/// waits until the path is free.
Routine KickThrough(const LevelContext& level, Vec3 target, float maxPower = 1, KickScheduler* scheduler = nullptr);

}  // namespace Corvane::KeldarFootball
