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

std::array<Vec3*, 5> PositionsOf(Pose& pose) {
    return {&pose.pelvisPosition, &pose.rightFoot.position, &pose.leftFoot.position, &pose.rightHand.position,
            &pose.leftHand.position};
}

/// How far the body leans to either side, in degrees.
float Lean(const Pose& pose) { return std::abs(pose.pelvisRotation.z); }

/// A point in the upper body or head, `height` above the pelvis.
Vec3 PointAbovePelvis(const Pose& pose, float height) {
    return pose.pelvisPosition + FromEuler(pose.pelvisRotation + pose.spineRotation / 2.0f) * kUp * height;
}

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

/// Smooths sudden changes of the pose. `bodyMovement` is how far the object has moved since the last frame, in world
/// space. Returns true while the displayed body differs from the pose.
bool FootPlacement::SmoothPose(Pose& pose, Vec3 bodyMovement, float seconds) {
    constexpr float kUpright = 15;  // in degrees
    const bool isUpright = std::max(Lean(displayedPose), Lean(pose)) < kUpright;
    if (maxFallSpeed == 0 || isUpright) {
        BlendWith(pose, seconds);
    } else if (seconds > 0) {
        const Vec3 movement = glm::inverse(glm::mat3(GetObject().WorldMatrix())) * bodyMovement;
        for (Vec3* position : PositionsOf(displayedPose)) *position -= movement;
        for (Pose& late : latePoses)
            for (Vec3* position : PositionsOf(late)) *position -= movement;
        if (latePoses.empty()) blendProgress = 0;
        latePoses.push_back(pose);
        DisplayLatePoses(seconds);
    }
    pose = displayedPose;
    return blendProgress < 1;
}

/// Displays the pose. If the displayed body is late or its upper body would jump, it reaches the pose gradually.
void FootPlacement::BlendWith(const Pose& pose, float seconds) {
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
void FootPlacement::DisplayLatePoses(float seconds) {
    constexpr float kRiseShare = 0.65f;  // people get up more slowly than they fall
    float remainingSeconds = seconds;
    for (float remainingPoses = 1; remainingPoses > 0 && !latePoses.empty();) {
        const Pose& next = latePoses.front();
        const float fall = Lean(next) - Lean(displayedPose);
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

/// How far an upright body has to lean to the right (x) and forward (y), in degrees, to keep its head and shoulders
/// away from other bodies.
Vec2 FootPlacement::ComputeLeanAwayFromOthers(const Pose& pose) {
    constexpr float kRoom = 1.2f, kNear = 4, kShare = 0.7f, kMost = 16;
    constexpr float kAbovePelvis = 1.5f, kUpright = 2.6f;
    headPosition = PointAbovePelvis(pose, kAbovePelvis);
    if (headPosition.y < kUpright) return Vec2(0);
    const Object& body = GetObject();
    const Vec3 worldHead = body.PointToWorld(headPosition);
    Vec3 push(0);
    GetWorld().ForEach<FootPlacement>([&](const FootPlacement& other) {
        const Object& otherObject = other.GetObject();
        if (&other == this || SquaredDistance(otherObject.Position(), body.Position()) > kNear * kNear) return;
        const Vec3 away = worldHead - otherObject.PointToWorld(other.headPosition);
        push += Normalized(away) * std::max(kRoom - glm::length(away), 0.0f);
    });
    if (push == kZero) return Vec2(0);
    push = MoveTowards(kZero, push * (kShare / headPosition.y), Radians(kMost));
    return Vec2(glm::dot(push, body.Right()), glm::dot(push, body.Forward())) * Degrees(1);
}

void FootPlacement::TiltHeadAwayFromOthers(BoneMatrices& bones) {
    constexpr float kHeadWidth = 0.8f, kNear = 4, kMaxTilt = 35;  // in units and degrees
    const Mat4 neck = bones[size_t(Bone::Neck)];
    Mat4& head = bones[size_t(Bone::Head)];
    const Object& body = GetObject();
    displayedHead = head[3];
    Vec3 push(0);
    GetWorld().ForEach<FootPlacement>([&](const FootPlacement& other) {
        const Object& otherBody = other.GetObject();
        if (&other == this || SquaredDistance(otherBody.Position(), body.Position()) > kNear * kNear) return;
        const Vec3 away = displayedHead - body.PointToLocal(otherBody.PointToWorld(other.displayedHead));
        push += Normalized(away) * std::max(kHeadWidth - glm::length(away), 0.0f) / 2.0f;
    });
    const Vec3 upright = displayedHead - Vec3(neck[3]), axis = glm::cross(upright, push);
    if (axis == kZero) return;
    const float tilt = std::min(std::atan(glm::length(push) / glm::length(upright)), Radians(kMaxTilt));
    const Quat rotation = glm::angleAxis(tilt, Normalized(axis));
    head = glm::mat4_cast(rotation) * head;
    head[3] = Vec4(Vec3(neck[3]) + rotation * upright, 1);
}

/// Makes the body lean into curves and away from other bodies. Returns false if the lean isn't visible. `turnAngle` is
/// the body's rotation since the last frame in degrees, and `forwardMovement` is how far it has moved forward. Poses
/// that already lean sideways, such as a dive, don't lean into curves.
bool FootPlacement::ApplyLean(Pose& pose, float turnAngle, float forwardMovement, float seconds) {
    constexpr float kGravity = 22, kShare = 0.35f;       // people lean less than their balance would require
    constexpr float kTime = 0.12f, kTimeToPart = 0.05f;  // smoothing times in seconds
    if (seconds > 0) {
        const float sideways = Radians(turnAngle) * forwardMovement / (seconds * seconds);
        const float targetLean = pose.pelvisRotation.z == 0 ? kShare * Degrees(std::atan(sideways / kGravity)) : 0;
        turnLean += (targetLean - turnLean) * std::min(seconds / kTime, 1.0f);
        leanAwayFromOthers +=
            (ComputeLeanAwayFromOthers(pose) - leanAwayFromOthers) * std::min(seconds / kTimeToPart, 1.0f);
    }
    const Vec2 lean = leanAwayFromOthers + Vec2(turnLean, 0);
    if (glm::length(lean) < kMinVisibleTurn) return false;
    const Quat tilt = glm::angleAxis(Radians(-lean.x), kForward) * glm::angleAxis(Radians(lean.y), kRight);
    for (Vec3* position : {&pose.pelvisPosition, &pose.rightHand.position, &pose.leftHand.position})
        *position = tilt * *position;
    pose.pelvisRotation += Vec3(lean.y, 0, -lean.x);
    pose.headRotation += Vec3(-lean.y, 0, lean.x) / 2.0f;
    return true;
}

/// How far the body has to move so that it doesn't overlap others now or within the next moment. If they make way, too,
/// each body moves half of the distance.
Vec3 FootPlacement::ComputeSidestep() const {
    constexpr float kRoom = 1.15f, kNear = 6, kMost = 0.6f;
    constexpr float kForesight = 0.35f;  // in seconds
    Vec3 total(0);
    if (!canSidestep || !isUpright) return total;
    GetWorld().ForEach<FootPlacement>([&](const FootPlacement& other) {
        const Vec3 offset = Flat(chestPosition - other.chestPosition), approach = Flat(velocity - other.velocity);
        if (&other == this || !other.isUpright || glm::dot(offset, offset) > kNear * kNear) return;
        const float timeToClosest = -glm::dot(offset, approach) / std::max(glm::dot(approach, approach), 0.01f);
        const Vec3 closestOffset = offset + approach * std::clamp(timeToClosest, 0.0f, kForesight);
        const float overlap = std::max(kRoom - glm::length(closestOffset), 0.0f);
        // Adding the current sidesteps prevents the bodies from changing sides while they pass each other.
        total += Normalized(closestOffset + sidestep - other.sidestep) * (other.canSidestep ? overlap / 2 : overlap);
    });
    return ClampLength(total, kMost);
}

/// Moves the displayed body aside, so that bodies touch instead of overlapping. The feet follow in steps. Returns false
/// if the body isn't moved. `bodyMovement` is how far the object has moved since the last frame, in world space.
bool FootPlacement::ApplySidestep(Pose& pose, Vec3 bodyMovement, float seconds) {
    constexpr float kChest = 0.8f, kLowestPelvis = 1, kMaxLean = 35;
    constexpr float kTime = 0.05f, kMaxSpeed = 5;  // smoothing time in seconds, and speed in units per second
    constexpr float kSeen = 0.01f;
    isUpright = pose.pelvisPosition.y > kLowestPelvis && Lean(pose) < kMaxLean;
    chestPosition = GetObject().PointToWorld(PointAbovePelvis(pose, kChest));
    if (seconds > 0) {
        velocity = bodyMovement / seconds;
        const Vec3 missing = ComputeSidestep() - sidestep;
        sidestep += ClampLength(missing * std::min(seconds / kTime, 1.0f), kMaxSpeed * seconds);
    }
    if (glm::length(sidestep) < kSeen) return false;
    const Vec3 movement = glm::inverse(glm::mat3(GetObject().WorldMatrix())) * sidestep;
    for (Vec3* position : PositionsOf(pose)) *position += movement;
    return true;
}

/// Spreads a sudden turn of the object over several frames. `turnAngle` is the part of the turn to show in this frame,
/// in degrees. Returns true while the body is still turning.
bool FootPlacement::SmoothTurn(Pose& pose, float turnAngle) {
    smoothedHeading += turnAngle;
    const float lag = DeltaAngle(GetObject().Heading(), smoothedHeading);
    if (std::abs(lag) < kMinVisibleTurn) return false;
    const Quat turn = YawRotation(lag);
    for (Vec3* position : PositionsOf(pose)) *position = turn * *position;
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
    const Vec3 previousPosition = std::exchange(lastBodyPosition, GetObject().Position());
    const bool isRestart =
        seconds < 0 || seconds > kMaxPause || glm::distance(previousPosition, lastBodyPosition) > kFar;

    if (isRestart) {
        displayedPose = pose;
        latePoses.clear();
        blendProgress = 1;
        sidestep = kZero;
    }
    const Vec3 bodyMovement = lastBodyPosition - previousPosition;
    const bool isFalling = SmoothPose(pose, bodyMovement, std::max(seconds, 0.0f));
    const float maxTurn = isRestart ? 180 : kFastestTurn * seconds;
    const float turned = std::clamp(DeltaAngle(smoothedHeading, GetObject().Heading()), -maxTurn, maxTurn);
    const bool leans = ApplyLean(pose, turned, isRestart ? 0 : glm::dot(bodyMovement, GetObject().Forward()), seconds);
    const bool isAside = ApplySidestep(pose, isRestart ? kZero : bodyMovement, seconds);
    const bool isTurned = SmoothTurn(pose, turned);
    for (const auto& [foot, limb] : {std::pair(&rightFoot, &pose.rightFoot), std::pair(&leftFoot, &pose.leftFoot)}) {
        if (isRestart) *foot = FootFromPose(*limb);
        if (seconds > 0) foot->UpdateFromPose(FootFromPose(*limb), !IsFlatOnGround(*limb), seconds);
    }
    StartSteps();
    const bool isRightMoved = ApplyFootOffset(rightFoot, pose.rightFoot),
               isLeftMoved = ApplyFootOffset(leftFoot, pose.leftFoot);
    return isFalling || leans || isAside || isTurned || isRightMoved || isLeftMoved;
}

}  // namespace Corvane::Engine
