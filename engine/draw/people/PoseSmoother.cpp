#include "engine/draw/people/PoseSmoother.h"

namespace Corvane::Engine {

namespace {

/// How far the body leans to either side, in degrees.
float SidewaysLean(const Pose& pose) { return std::abs(pose.pelvisRotation.z); }

/// Whether the upper body has moved too far within `seconds`, for example because an animation was cut short.
bool HasJumped(const Pose& before, const Pose& now, float seconds) {
    constexpr float kMaxHandSpeed = 36, kMaxSpineSpeed = 840;  // in units and degrees per second
    if (seconds <= 0) return false;
    const auto handMovement = [&](const Pose::Limb& from, const Pose::Limb& to) {
        return glm::distance(from.position - before.pelvisPosition, to.position - now.pelvisPosition);
    };
    return handMovement(before.rightHand, now.rightHand) > kMaxHandSpeed * seconds ||
           handMovement(before.leftHand, now.leftHand) > kMaxHandSpeed * seconds ||
           glm::distance(before.spineRotation, now.spineRotation) > kMaxSpineSpeed * seconds;
}

}  // namespace

void PoseSmoother::Restart(const Pose& pose) {
    displayedPose = pose;
    latePoses.clear();
    blendProgress = 1;
}

bool PoseSmoother::Smooth(Pose& pose, Vec3 movement, float maxFallSpeed, float seconds) {
    constexpr float kUpright = 15;  // in degrees
    const bool isUpright = std::max(SidewaysLean(displayedPose), SidewaysLean(pose)) < kUpright;
    if (maxFallSpeed == 0 || isUpright) {
        BlendWith(pose, seconds);
    } else if (seconds > 0) {
        displayedPose.Translate(-movement);
        for (Pose& late : latePoses) late.Translate(-movement);
        if (latePoses.empty()) blendProgress = 0;
        latePoses.push_back(pose);
        DisplayLatePoses(maxFallSpeed, seconds);
    }
    pose = displayedPose;
    return blendProgress < 1;
}

/// Displays the pose. If the displayed body is late or its upper body would jump, it reaches the pose gradually.
void PoseSmoother::BlendWith(const Pose& pose, float seconds) {
    constexpr float kBlendTime = 0.15f;  // in seconds
    const bool wouldJump = blendProgress == 1 && HasJumped(displayedPose, pose, seconds);
    if (wouldJump || !latePoses.empty()) blendProgress = 0;
    latePoses.clear();
    const float progress = std::min(blendProgress + seconds / kBlendTime, 1.0f);
    displayedPose = progress == 1 ? pose : Mix(displayedPose, pose, (progress - blendProgress) / (1 - blendProgress));
    blendProgress = progress;
}

/// Moves the displayed pose through the late ones, by one pose at most and no faster than `maxFallSpeed`. A body that
/// falls or gets up too fast is therefore displayed late, but in the same poses.
void PoseSmoother::DisplayLatePoses(float maxFallSpeed, float seconds) {
    constexpr float kRiseShare = 0.65f;  // people get up more slowly than they fall
    float remainingSeconds = seconds;
    for (float remainingPoses = 1; remainingPoses > 0 && !latePoses.empty();) {
        const Pose& next = latePoses.front();
        const float fall = SidewaysLean(next) - SidewaysLean(displayedPose);
        const float fallTime = std::abs(fall) / (maxFallSpeed * (fall < 0 ? kRiseShare : 1));
        const float missing = 1 - blendProgress;
        const float share = std::min(remainingPoses / missing, fallTime > 0 ? remainingSeconds / fallTime : 1);
        if (share < 1) {
            displayedPose = Mix(displayedPose, next, share);
            blendProgress += missing * share;
            return;
        }
        displayedPose = next;
        latePoses.erase(latePoses.begin());
        remainingPoses -= missing;
        remainingSeconds -= fallTime;
        blendProgress = latePoses.empty() ? 1 : 0;
    }
}

}  // namespace Corvane::Engine
