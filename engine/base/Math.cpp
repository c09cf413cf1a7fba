#include "engine/base/Math.h"

namespace Corvane::Engine {

Quat FromEuler(Vec3 degrees) {
    return glm::angleAxis(Radians(degrees.y), kUp) * glm::angleAxis(Radians(degrees.x), kRight) *
           glm::angleAxis(Radians(degrees.z), kForward);
}

Vec3 ToEuler(Quat q) {
    const Vec3 forward = q * kForward;
    const float pitch = std::asin(std::clamp(-forward.y, -1.0f, 1.0f));
    if (std::abs(forward.y) > 0.99999f) {  // straight up or down (gimbal lock): all rotation counts as yaw
        const Vec3 right = q * kRight;
        return {Degrees(pitch), Degrees(std::atan2(-right.z, right.x)), 0};
    }
    const float yaw = std::atan2(forward.x, forward.z);
    const Quat rest = glm::angleAxis(-pitch, kRight) * glm::angleAxis(-yaw, kUp) * q;
    const Vec3 right = rest * kRight;
    return {Degrees(pitch), Degrees(yaw), Degrees(std::atan2(right.y, right.x))};
}

Quat LookRotation(Vec3 direction, Vec3 up) {
    const Vec3 forward = Normalized(direction);
    if (forward == kZero) return Quat(1, 0, 0, 0);
    Vec3 right = Normalized(glm::cross(up, forward));
    if (right == kZero) right = Normalized(glm::cross(std::abs(forward.y) > 0.5f ? kForward : kUp, forward));
    return glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward));
}

Mat4 Compose(Vec3 position, Quat rotation, Vec3 scale) {
    Mat4 matrix = glm::mat4_cast(rotation);
    matrix[0] *= scale.x;
    matrix[1] *= scale.y;
    matrix[2] *= scale.z;
    matrix[3] = Vec4(position, 1);
    return matrix;
}

}  // namespace Corvane::Engine
