#include "engine/draw/people/Gaze.h"

#include "engine/scene/World.h"

namespace Corvane::Engine {

void Gaze::TurnHead(BoneMatrices& bones) {
    constexpr float kMaxYaw = 65, kMaxPitch = 20, kBehind = 120;
    constexpr float kTurnSpeed = 9;  // smoothing rate, per second
    constexpr float kNeckShare = 1 / 3.0f;
    Mat4 &neck = bones[size_t(Bone::Neck)], &head = bones[size_t(Bone::Head)];

    float targetYaw = 0, targetPitch = 0;
    if (const auto target = Target()) {
        const Vec3 toTarget = GetObject().PointToLocal(*target) - Vec3(head[3]), ahead(head[2]);
        if (std::abs(Yaw(toTarget)) < kBehind) {
            const auto down = [](Vec3 v) { return Degrees(std::atan2(-v.y, glm::length(Vec2(v.x, v.z)))); };
            targetYaw = std::clamp(WrapAngle(Yaw(toTarget) - Yaw(ahead)), -kMaxYaw, kMaxYaw);
            targetPitch = std::clamp(down(toTarget) - down(ahead), 0.0f, kMaxPitch);
        }
    }
    const double now = GetWorld().clock.Time();
    const float seconds = float(now - std::exchange(lastTurnTime, now));
    // `seconds` is negative at the end of a replay, when the clock is set back. In this case, turn the head
    // immediately.
    const float share = seconds < 0 ? 1 : 1 - std::exp(-kTurnSpeed * seconds);
    yaw = std::lerp(yaw, targetYaw, share);
    pitch = std::lerp(pitch, targetPitch, share);

    const auto turn = [&](float part) {
        return glm::mat4_cast(YawRotation(yaw * part) * FromEuler({pitch * part, 0, 0}));
    };
    const Vec4 neckAt = neck[3], headFromNeck = glm::inverse(neck) * head[3];
    const auto turned = [](const Mat4& rotation, Mat4 bone, Vec4 position) {
        bone[3] = Vec4(0, 0, 0, 1);
        bone = rotation * bone;
        bone[3] = position;
        return bone;
    };
    neck = turned(turn(kNeckShare), neck, neckAt);
    head = turned(turn(1), head, neck * headFromNeck);
}

}  // namespace Corvane::Engine
