#pragma once

#include "game/pitch/goal/Branka.h"

namespace Corvane::KeldarFootball {

/// Where the current kick would cross the goal line without a goalkeeper, or end if it doesn't get that far.
Vec3 CrossingOf(const Branka& goal);
/// True for a point between the posts and below the crossbar.
inline bool IsInMouth(const Branka& goal, Vec3 crossing) {
    return goal.IsGoalX(crossing, false) && goal.IsGoal(crossing);
}

}  // namespace Corvane::KeldarFootball
