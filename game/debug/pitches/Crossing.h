#pragma once

#include "game/pitch/goal/Branka.h"

namespace Corvane::KeldarFootball {

/// Predicts where the current kick would cross the goal line without a goalkeeper, or where it would end if it falls
/// short.
Vec3 PredictGoalLineCrossing(const Branka& goal);
/// True for a point on or beyond the goal line, between the posts and below the crossbar.
inline bool IsInGoalMouth(const Branka& goal, Vec3 crossing) {
    return goal.IsGoalX(crossing, false) && goal.IsGoal(crossing);
}

}  // namespace Corvane::KeldarFootball
