#include "game/pitch/flight/Bezier.h"

namespace Corvane::KeldarFootball::Bezier {

Vec3 GetPoint(Vec3 start, Vec3 control1, Vec3 control2, Vec3 end, float t) {
    const Vec3 c = 3.0f * (control1 - start), b = 3.0f * (control2 - control1) - c, a = end - start - c - b;
    return start + t * (c + t * (b + t * a));
}

Vec3 GetControlVector(Vec3 start, Vec3 end) {
    const float angle = end.z < start.z ? 90.0f : -90.0f;
    return Normalized(glm::angleAxis(Radians(angle), kRight) * (end - start));
}

void SetBezierControlPoints(Vec3 start, Vec3 end, Vec3& control1, Vec3& control2) {
    constexpr float kHeight = 0.25f;  // height of the arch, relative to its length
    const float height = glm::distance(start, end) * kHeight;
    control1 = start;
    control2 = end;
    if (height <= 0) return;
    const Vec3 middle = (start + end) / 2.0f;
    control1 = middle + GetControlVector(middle, start) * height;
    control2 = end + GetControlVector(start, end) * height;
}

}  // namespace Corvane::KeldarFootball::Bezier
