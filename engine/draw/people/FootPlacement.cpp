#include "engine/draw/people/FootPlacement.h"

#include "engine/scene/World.h"

namespace Corvane::Engine {

namespace {

const ComponentRegistration<FootPlacement> kFootPlacement;

constexpr float kStep = 0.14f, kLift = 0.16f;  // duration in seconds and height of a step
constexpr float kSwing = 0.05f;  // seconds in which a foot in the air returns to its posed position, before it lands
constexpr float kMinVisibleTurn = 0.5f;  // smallest visible turn, in degrees

/// Whether the whole sole is on the ground in a pose.
bool IsFlatOnGround(const Pose::Limb& foot) {
    constexpr float kHighest = 0.215f, kFlat = 4;
    return foot.position.y < kHighest && std::abs(foot.rotation.x) < kFlat;
}

/// Whether no part of the sole is on the ground in a pose.
bool IsOffGround(const Pose::Limb& foot) {
    // Height of the ankle above the sole, distance from the ankle to the toe, and smallest visible gap, all in world
    // units.
    constexpr float kSole = 0.2f, kToe = 0.34f, kSeen = 0.06f;
    const float pitch = Radians(foot.rotation.x);
    return foot.position.y > kSole * std::cos(pitch) + kToe * std::max(std::sin(pitch), 0.0f) + kSeen;
}

}  // namespace

/// Makes the body lean into curves and away from other bodies. Returns false if the lean isn't visible. `turnAngle` is
/// the body's rotation since the last frame in degrees, and `forwardMovement` is how far it has moved forward. Poses
/// that already lean sideways, such as a dive, don't lean into curves.
bool FootPlacement::ApplyLean(Pose& pose, float turnAngle, float forwardMovement, float seconds) {
    constexpr float kGravity = 22, kShare = 0.35f;  // people lean less than their balance would require
    constexpr float kMaxLean = 12;                  // in degrees; a sudden turn would require far more
    constexpr float kTime = 0.12f;                  // smoothing time in seconds
    if (seconds > 0) {
        const float sideways = Radians(turnAngle) * forwardMovement / (seconds * seconds);
        const float curveLean = std::clamp(kShare * Degrees(std::atan(sideways / kGravity)), -kMaxLean, kMaxLean);
        const float targetLean = pose.pelvisRotation.z == 0 ? curveLean : 0;
        turnLean += (targetLean - turnLean) * std::min(seconds / kTime, 1.0f);
    }
    const Vec2 lean = UpdateLeanAwayFromOthers(pose, seconds) + Vec2(turnLean, 0);
    if (glm::length(lean) < kMinVisibleTurn) return false;
    const Quat tilt = glm::angleAxis(Radians(-lean.x), kForward) * glm::angleAxis(Radians(lean.y), kRight);
    for (Vec3* position : {&pose.pelvisPosition, &pose.rightHand.position, &pose.leftHand.position})
        *position = tilt * *position;
    pose.pelvisRotation += Vec3(lean.y, 0, -lean.x);
    pose.headRotation += Vec3(-lean.y, 0, lean.x) / 2.0f;
    return true;
}

/// Spreads a sudden turn of the object over several frames. `turnAngle` is the part of the turn to show in this frame,
/// in degrees. Returns true while the body is still turning.
bool FootPlacement::SmoothTurn(Pose& pose, float turnAngle) {
    smoothedHeading += turnAngle;
    const float lag = DeltaAngle(GetObject().Heading(), smoothedHeading);
    if (std::abs(lag) < kMinVisibleTurn) return false;
    const Quat turn = YawRotation(lag);
    for (Vec3* position : pose.Positions()) *position = turn * *position;
    for (Vec3* angles : {&pose.pelvisRotation, &pose.rightFoot.rotation, &pose.leftFoot.rotation}) angles->y += lag;
    return true;
}

FootPlacement::Foot FootPlacement::FootFromPose(const Pose::Limb& limb) const {
    return {.animatedPosition = GetObject().PointToWorld(limb.position),
            .animatedHeading = GetObject().Heading() + limb.rotation.y,
            .isInAir = IsOffGround(limb)};
}

/// Whether the displayed foot is so far from its position in the pose that it needs a step. The threshold is lower
/// while the foot is at rest.
bool FootPlacement::Foot::NeedsStep() const {
    const float maxDistance = isAtRest ? 0.08f : 0.2f, maxTurn = isAtRest ? 12.0f : 30.0f;
    return glm::length(positionOffset) > maxDistance || std::abs(headingOffset) > maxTurn;
}

/// Whether the foot can start a step now. While either foot is in the air, a step is only allowed if the displayed foot
/// is very far from its position in the pose, because the body would otherwise seem to float.
bool FootPlacement::Foot::CanStep(const Foot& other) const {
    constexpr float kFar = 0.5f;
    if (!NeedsStep() || stepProgress < 1 || other.stepProgress <= 0.5f) return false;
    return !(isInAir || other.isInAir) || glm::length(positionOffset) > kFar;
}

void FootPlacement::Foot::ReduceOffset(float fraction) {
    const float remaining = 1 - std::min(fraction, 1.0f);
    positionOffset *= remaining;
    headingOffset *= remaining;
}

/// Updates the foot from the pose of the current frame. `isSoleRaised` is true if the sole isn't flat on the ground in
/// this pose.
void FootPlacement::Foot::UpdateFromPose(const Foot& posedFoot, bool isSoleRaised, float seconds) {
    // Feet that are faster than kSlideSpeed slide on purpose. If the velocity changes by more than kJumpSpeed, the pose
    // has jumped, e.g. to another clip. Both are in units per second.
    constexpr float kSlideSpeed = 9, kJumpSpeed = 24;
    const Vec3 movement = posedFoot.animatedPosition - animatedPosition,
               previousVelocity = std::exchange(animatedVelocity, movement / seconds);
    const float turned = DeltaAngle(animatedHeading, posedFoot.animatedHeading),
                speed = glm::length(movement) / seconds;
    animatedPosition = posedFoot.animatedPosition;
    animatedHeading = posedFoot.animatedHeading;
    isInAir = posedFoot.isInAir;
    // If the velocity stays the same for two frames, it is a real movement, not a jump to another pose.
    const bool hasJumped = std::min(glm::distance(animatedVelocity, velocityBeforeJump),
                                    glm::distance(animatedVelocity, previousVelocity)) > kJumpSpeed;
    if (!hasJumped) velocityBeforeJump = animatedVelocity;
    isAtRest = speed < 0.1f && std::abs(turned) < 10 * seconds;

    const bool isPlanted = stepProgress == 1 && !isSoleRaised && speed < kSlideSpeed;
    if (isPlanted || hasJumped) {
        positionOffset -= isPlanted ? Flat(movement) : movement - velocityBeforeJump * seconds;
        headingOffset -= turned;
    }
    if (stepProgress < 1) {
        if (hasJumped)
            // Rewind the step to its first half, at the same height of the foot, so that at least half of the step
            // remains to reach the new position.
            stepProgress = std::min(stepProgress, 1 - stepProgress);
        const float progress = std::min(stepProgress + seconds / kStep, 1.0f);
        ReduceOffset((progress - stepProgress) / (1 - stepProgress));
        stepProgress = progress;
    } else if (!isPlanted) {
        ReduceOffset(seconds / (isInAir ? kSwing : kStep));
    }
}

/// Starts a step for each foot that is too far from its position in the pose. When the body turns to the right, the
/// right foot goes first, and vice versa, so that the toes never point at each other.
void FootPlacement::StartSteps() {
    const bool turnsRight = rightFoot.headingOffset + leftFoot.headingOffset < 0;
    Foot &first = turnsRight ? rightFoot : leftFoot, &second = turnsRight ? leftFoot : rightFoot;
    if (first.CanStep(second)) first.stepProgress = 0;
    if (second.CanStep(first)) second.stepProgress = 0;
}

/// Moves a foot from its position in the pose to its displayed position. Returns false if the difference isn't visible.
bool FootPlacement::ApplyFootOffset(const Foot& foot, Pose::Limb& limb) const {
    constexpr float kSeen = 0.005f;
    if (glm::length(foot.positionOffset) < kSeen && std::abs(foot.headingOffset) < kMinVisibleTurn) return false;
    limb.position += glm::inverse(glm::mat3(GetObject().WorldMatrix())) * foot.positionOffset;
    limb.position.y += 4 * kLift * foot.stepProgress * (1 - foot.stepProgress);
    limb.rotation.y += foot.headingOffset;
    return true;
}

bool FootPlacement::AdjustPose(Pose& pose) {
    // Reset the feet if the last call was more than kMaxPause seconds ago, or if the object has moved further than kFar
    // since then.
    constexpr float kMaxPause = 0.1f, kFar = 1;
    constexpr float kFastestTurn = 900;  // degrees per second
    if (!IsEnabled()) return false;
    const double now = GetWorld().clock.Time();
    const float seconds = float(now - std::exchange(lastAdjustTime, now));
    const Vec3 previousPosition = std::exchange(lastBodyPosition, GetObject().Position() + earlyPose.offset);
    const bool isRestart =
        seconds < 0 || seconds > kMaxPause || glm::distance(previousPosition, lastBodyPosition) > kFar;

    const bool isEarly = earlyPose.weight > 0 || earlyPose.offset != kZero;
    if (earlyPose.weight > 0) pose = Mix(pose, earlyPose.pose, earlyPose.weight);
    if (isRestart) {
        poseSmoother.Restart(pose);
        ResetSidestep();
    }
    const Vec3 bodyMovement = lastBodyPosition - previousPosition;
    const bool isSmoothed = poseSmoother.Smooth(pose, glm::inverse(glm::mat3(GetObject().WorldMatrix())) * bodyMovement,
                                                maxFallSpeed, std::max(seconds, 0.0f));
    const float maxTurn = isRestart ? 180 : earlyPose.weight > 0 ? 0 : kFastestTurn * seconds;
    const float turned = std::clamp(DeltaAngle(smoothedHeading, GetObject().Heading()), -maxTurn, maxTurn);
    const bool leans = ApplyLean(pose, turned, isRestart ? 0 : glm::dot(bodyMovement, GetObject().Forward()), seconds);
    const bool isAside = ApplySidestep(pose, isRestart ? kZero : bodyMovement, seconds);
    const bool isTurned = SmoothTurn(pose, turned);
    if (isEarly) pose.Translate(glm::inverse(glm::mat3(GetObject().WorldMatrix())) * earlyPose.offset);
    for (const auto& [foot, limb] : {std::pair(&rightFoot, &pose.rightFoot), std::pair(&leftFoot, &pose.leftFoot)}) {
        if (isRestart) *foot = FootFromPose(*limb);
        if (seconds > 0) foot->UpdateFromPose(FootFromPose(*limb), !IsFlatOnGround(*limb), seconds);
    }
    StartSteps();
    const bool isRightMoved = ApplyFootOffset(rightFoot, pose.rightFoot),
               isLeftMoved = ApplyFootOffset(leftFoot, pose.leftFoot);
    return isEarly || isSmoothed || leans || isAside || isTurned || isRightMoved || isLeftMoved;
}

}  // namespace Corvane::Engine
