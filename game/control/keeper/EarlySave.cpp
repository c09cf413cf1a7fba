#include "game/control/keeper/EarlySave.h"

#include "engine/animation/StateTable.h"
#include "engine/draw/people/FootPlacement.h"
#include "engine/scene/Object.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kCrouchSpeed = 1.8f, kLandingSpeed = 0.8f;  // playback speeds

float DistanceToSegment(Vec3 point, Vec3 from, Vec3 to) {
    const Vec3 segment = to - from;
    const float share = glm::dot(point - from, segment) / std::max(glm::dot(segment, segment), 0.001f);
    return glm::distance(point, from + segment * std::clamp(share, 0.0f, 1.0f));
}

/// The gap between a body and the ball, in the units of the pose. Negative if they overlap.
float GapBetween(const Pose& pose, Vec3 ball) {
    constexpr float kBallRadius = 0.43f, kTrunkRadius = 0.5f, kLimbRadius = 0.22f;
    constexpr float kShoulders = 1.1f, kHead = 1.75f;  // heights above the pelvis
    const Vec3 up = FromEuler(pose.pelvisRotation + pose.spineRotation / 2.0f) * kUp;
    const Vec3 pelvis = pose.pelvisPosition, shoulders = pelvis + up * kShoulders;
    const float toTrunk = DistanceToSegment(ball, pelvis, pelvis + up * kHead);
    const float toLimbs = std::min({DistanceToSegment(ball, shoulders, pose.rightHand.position),
                                    DistanceToSegment(ball, shoulders, pose.leftHand.position),
                                    DistanceToSegment(ball, pelvis, pose.rightFoot.position),
                                    DistanceToSegment(ball, pelvis, pose.leftFoot.position)});
    return std::min(toTrunk - kTrunkRadius, toLimbs - kLimbRadius) - kBallRadius;
}

}  // namespace

// ---- The displayed dive ----

EarlySave::Dive EarlySave::MakeDive(const StateTable& table, const ProceduralAnimation& save, Vec3 stretch) {
    const StateTable::State& state = table.States()[size_t(std::max(table.FindState(save.StateHash()), 0))];
    return {.save = &save, .clip = state.mainClip.clip, .isMirrored = state.info->isMirrored, .stretch = stretch};
}

/// The clip time at which the goalkeeper has crouched and is about to push off.
float EarlySave::Dive::CrouchTime() const { return 0.12f * clip->length; }

/// The fastest playback speed that looks natural. Clips of short dives are fast enough already.
float EarlySave::Dive::MaxSpeed() const {
    constexpr float kShortestDive = 0.45f, kFastest = 1.5f;  // in seconds, and as a playback speed
    return std::clamp(save->eventTime / kShortestDive, 1.0f, kFastest);
}

/// The clip time to display until the hands reach the path of the ball. The goalkeeper crouches at once, pushes off
/// slowly rather than late, and speeds up after the ball has passed.
float EarlySave::Dive::ClipTimeAt(float time) const {
    constexpr float kMinSpeed = 0.7f;
    const float crouch = std::min({time * kCrouchSpeed, CrouchTime(), timeAtBall});
    const float pushOff = std::max(timeAtBall - CrouchTime(), 0.0f);
    const float duration = std::min(ballTime - CrouchTime() / kCrouchSpeed, pushOff / kMinSpeed);
    const float timeToBall = std::max(ballTime - time, 0.0f);
    const float share = duration > 0 ? std::max(1 - timeToBall / duration, 0.0f) : 0;
    return crouch + pushOff * share + std::max(time - ballTime, 0.0f) * MaxSpeed();
}

Pose EarlySave::Dive::PoseAt(float time) const {
    const Pose pose = Engine::PoseAt(clip->keys, std::min(time / clip->length, 1.0f), false);
    return isMirrored ? pose.Mirrored() : pose;
}

bool EarlySave::Dive::IsLyingAt(float time) const {
    constexpr float kUpright = 0.7f;
    return (FromEuler(PoseAt(time).pelvisRotation) * kUp).y < kUpright;
}

/// How far the dive has moved the body, in its local space.
Vec3 EarlySave::Dive::MovementAt(float time) const {
    const auto unstretched = [&](float seconds) {
        const float share = std::min(seconds / clip->length, 1.0f);
        return Vec3(save->xCurve.Evaluate(share), 0, save->zCurve.Evaluate(share));
    };
    const Vec3 untilContact = unstretched(std::min(time, save->eventTime));
    return untilContact * stretch + unstretched(time) - untilContact;
}

/// The smallest gap between the body and the ball while the ball passes. `clipTimeAt` returns the clip time at a time.
float EarlySave::Dive::GapToBall(const PassingBall& ball, const auto& clipTimeAt) const {
    constexpr float kNear = 2.5f, kStep = 0.5f;  // in units along the path of the ball
    const float speed = std::max(glm::length(ball.velocity), 1.0f);
    float gap = kNear;
    for (float distance = -kNear; distance <= kNear; distance += kStep) {
        const float time = distance / speed, at = clipTimeAt(std::max(ball.time + time, 0.0f));
        gap = std::min(gap, GapBetween(PoseAt(at), ball.position + ball.velocity * time - MovementAt(at)));
    }
    return gap;
}

/// Plans to be as far as possible when the ball passes, without touching the ball.
void EarlySave::Dive::PlanFor(const PassingBall& ball) {
    constexpr float kMinGap = 0.05f, kStep = 0.04f;
    constexpr float kMaxShare = 0.8f;  // he should still be in the air
    ballTime = ball.time;
    const float crouchDuration = std::min(CrouchTime() / kCrouchSpeed, ballTime);
    timeAtBall =
        std::min(crouchDuration * kCrouchSpeed + (ballTime - crouchDuration) * MaxSpeed(), kMaxShare * save->eventTime);
    while (timeAtBall > 0 && GapToBall(ball, [this](float time) { return ClipTimeAt(time); }) < kMinGap)
        timeAtBall = std::max(timeAtBall - kStep, 0.0f);
}

// ---- Playback ----

void EarlySave::Start(const StateTable& table, const ProceduralAnimations& saves, const ActualSave& actual,
                      const PassingBall& ball) {
    // The numbers of a low, medium and high dive to the right. The same dive to the left has the next lower number.
    static constexpr int kDives[] = {24, 26, 16};
    constexpr float kClearMiss = 0.4f;  // in units
    // How good a dive looks: it should be far when the ball passes, and at the height of the ball.
    const auto rate = [&](const Dive& candidate) {
        constexpr float kHeightWeight = 0.25f;
        return candidate.timeAtBall / candidate.save->eventTime -
               kHeightWeight * std::abs(candidate.save->eventPos.y - ball.position.y);
    };
    Dive best = MakeDive(table, *actual.save, actual.stretch);
    best.PlanFor(ball);
    const auto actualTimeAt = [&](float time) { return std::max(time - actual.delay, 0.0f) * actual.speed; };
    const bool isClearMiss = best.GapToBall(ball, actualTimeAt) > kClearMiss;
    for (const int number : kDives) {
        const ProceduralAnimation* save = saves.FindByTypeParam(ball.position.x > 0 ? number : number - 1);
        if (!isClearMiss || !save) continue;
        // Both dives have to end at the same place.
        Dive other = MakeDive(table, *save, {actual.save->DeltaX() * actual.stretch.x / save->DeltaX(), 0, 1});
        other.PlanFor(ball);
        if (rate(other) > rate(best)) best = other;
    }
    Display(best);
    actualSave = actual.save;
}

void EarlySave::DiveAfterBall(const StateTable& table, const ProceduralAnimation& save) {
    Display(MakeDive(table, save, kOne));
    actualSave = nullptr;
    // He has already crouched.
    dive.timeAtBall = clipTime = dive.CrouchTime();
    dive.ballTime = elapsed = clipTime / kCrouchSpeed;
}

/// Replaces the displayed dive, and blends from one to the other.
void EarlySave::Display(const Dive& next) {
    if (dive.save) previousPose = dive.PoseAt(clipTime);
    previousWeight = dive.save ? 1 : 0;
    dive = next;
    elapsed = clipTime = 0;
    isFading = false;
}

void EarlySave::Update(float actualTime, bool isCancelled, bool hasBall, const Object& body, float seconds) {
    constexpr float kBlendTime = 0.1f, kFadeTime = 0.25f, kCatchTime = 0.07f;  // in seconds
    constexpr float kReturnSpeed = 6;                                          // in units per second
    constexpr float kGetUpSpeed = 2.5f;                                        // playback speed
    const Vec3 movement = body.Position() - std::exchange(lastPosition, body.Position());
    // If the save is cancelled in the air, he lands and gets up first.
    const bool isLanding = isCancelled && dive.save && !isFading && dive.IsLyingAt(clipTime);
    if (dive.save && ((isCancelled && !isLanding) || hasBall || clipTime >= dive.clip->length)) isFading = true;
    if (!dive.save || isFading) {
        const float fadeTime = hasBall ? kCatchTime : kFadeTime;
        offset = MoveTowards(offset, kZero, (hasBall ? glm::length(offset) / kCatchTime : kReturnSpeed) * seconds);
        weight = std::max(weight - seconds / fadeTime, 0.0f);
        if (weight == 0) dive = {};
        return;
    }
    elapsed += seconds;
    const Vec3 before = dive.MovementAt(clipTime);
    clipTime = clipTime < dive.save->eventTime ? dive.ClipTimeAt(elapsed)
                                               : clipTime + seconds * (isLanding ? kGetUpSpeed : kLandingSpeed);
    offset += glm::mat3(body.WorldMatrix()) * (dive.MovementAt(clipTime) - before);
    if (isLanding) offset -= movement;  // otherwise, he would slide over the grass
    weight = std::min(weight + seconds / kBlendTime, 1.0f);
    previousWeight = std::max(previousWeight - seconds / kBlendTime, 0.0f);
    if (actualTime > 0 && actualSave) HandOver(actualTime);
}

/// Stops displaying the dive if the actual save has caught up.
void EarlySave::HandOver(float actualTime) {
    constexpr float kLandingTime = 0.22f;  // seconds from contact until all dives look the same again
    const float timeSinceContact = clipTime - dive.save->eventTime;
    if (actualTime - actualSave->eventTime < timeSinceContact) return;
    if (dive.save == actualSave || clipTime <= dive.CrouchTime()) {
        dive = {};
        weight = 0;
    } else {
        isFading = timeSinceContact > kLandingTime;
    }
}

void EarlySave::ApplyTo(FootPlacement& display) const {
    constexpr float kHopTime = 0.15f, kHopHeight = 0.3f;
    display.earlyPose = {.weight = weight, .offset = offset};
    if (!dive.save) return;
    display.earlyPose.pose = Mix(dive.PoseAt(clipTime), previousPose, previousWeight);
    const float hop = std::min(elapsed / kHopTime, 1.0f);
    display.earlyPose.offset.y += 4 * kHopHeight * hop * (1 - hop) * (1 - previousWeight);
}

}  // namespace Corvane::KeldarFootball
