#pragma once

#include "game/pitch/goal/Branka.h"

namespace Corvane::KeldarFootball {

/// Where a ball that was kicked just now would cross a goal's line without a keeper; where it comes down if it doesn't
/// get there.
Vec3 CrossingOf(const Branka& goal);
/// True for a point between the posts and below the bar.
inline bool IsInMouth(const Branka& goal, Vec3 crossing) {
    return goal.IsGoalX(crossing, false) && goal.IsGoal(crossing);
}

}  // namespace Corvane::KeldarFootball
