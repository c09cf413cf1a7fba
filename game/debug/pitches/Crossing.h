#pragma once

#include "game/pitch/goal/Branka.h"

namespace Corvane::KeldarFootball {

/// Predicts where the ball will cross the goal line if no goalkeeper stops it, or where it will stop if it doesn't get
/// that far.
Vec3 PredictGoalLineCrossing(const Branka& goal);
/// True if a point is on or behind the goal line, between the posts and below the crossbar.
inline bool IsInGoalMouth(const Branka& goal, Vec3 crossing) {
    return goal.IsGoalX(crossing, false) && goal.IsGoal(crossing);
}

}  // namespace Corvane::KeldarFootball
