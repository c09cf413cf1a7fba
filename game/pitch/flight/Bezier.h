#pragma once

#include "game/foundation/basics/GameTypes.h"

/// Cubic Bezier curves.
namespace Corvane::KeldarFootball::Bezier {

/// The point on a cubic Bezier curve at `t`, 0 to 1.
Vec3 GetPoint(Vec3 start, Vec3 control1, Vec3 control2, Vec3 end, float t);
/// The upward direction that is perpendicular to the line from `start` to `end`.
Vec3 GetControlVector(Vec3 start, Vec3 end);
/// Sets the control points so that the curve forms an arch from `start` to `end`.
void SetBezierControlPoints(Vec3 start, Vec3 end, Vec3& control1, Vec3& control2);

}  // namespace Corvane::KeldarFootball::Bezier
