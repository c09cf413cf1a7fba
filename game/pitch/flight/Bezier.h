#pragma once

#include "game/foundation/basics/GameTypes.h"

/// Cubic Bezier curves.
namespace Corvane::KeldarFootball::Bezier {

/// The point at `t`, 0 to 1.
Vec3 GetPoint(Vec3 start, Vec3 control1, Vec3 control2, Vec3 end, float t);
/// The upward direction perpendicular to a line across the pitch.
Vec3 GetControlVector(Vec3 start, Vec3 end);
/// Sets the control points for an arch. If start and end are equal, the control points are too.
void SetBezierControlPoints(Vec3 start, Vec3 end, Vec3& control1, Vec3& control2);

}  // namespace Corvane::KeldarFootball::Bezier
