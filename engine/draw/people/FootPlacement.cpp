#include "engine/draw/people/FootPlacement.h"

#include "engine/scene/World.h"

namespace Corvane::Engine {

namespace {

const Register<FootPlacement> kFoothold;

constexpr float kStep = 0.14f, kLift = 0.16f;  // duration in seconds and height of a step
constexpr float kSwing = 0.05f;                // seconds; a foot in the air returns to its posed place before it lands
constexpr float kSeenTurn = 0.5f;              // smallest visible turn, in degrees

/// True while a pose has the whole sole on the ground.
bool Stands(const Pose::Limb& foot) {
    constexpr float kHighest = 0.215f, kFlat = 4;
    return foot.at.y < kHighest && std::abs(foot.turn.x) < kFlat;
}

/// True while no part of the sole is on the ground.
bool IsUp(const Pose::Limb& foot) {
    constexpr float kSole = 0.2f, kToe = 0.34f, kSeen = 0.06f;  // below the ankle, ahead of it, and a visible gap
    const float pitch = Radians(foot.turn.x);
    return foot.at.y > kSole * std::cos(pitch) + kToe * std::max(std::sin(pitch), 0.0f) + kSeen;
}

}  // namespace

/// How far an upright body has to lean to the right and ahead, in degrees, so that its head and shoulders don't overlap
/// another body. The other body leans away as well.
Vec2 FootPlacement::LeanFromOthers(const Pose& pose) {
    constexpr float kRoom = 1.2f, kNear = 4, kShare = 0.7f, kMost = 16;
    constexpr float kAbovePelvis = 1.5f, kUpright = 2.6f;
    head = pose.pelvis + FromEuler(pose.pelvisTurn + pose.spine / 2.0f) * kUp * kAbovePelvis;
    if (head.y < kUpright) return Vec2(0);
    const Object& body = GetObject();
    const Vec3 here = body.PointToWorld(head);
    Vec3 way(0);
    GetWorld().ForEach<FootPlacement>([&](const FootPlacement& other) {
        const Object& his = other.GetObject();
        if (&other == this || SquaredDistance(his.Position(), body.Position()) > kNear * kNear) return;
        const Vec3 from = here - his.PointToWorld(other.head);
        way += Normalized(from) * std::max(kRoom - glm::length(from), 0.0f);
    });
    if (way == kZero) return Vec2(0);
    way = MoveTowards(kZero, way * (kShare / head.y), Radians(kMost));
    return Vec2(glm::dot(way, body.Right()), glm::dot(way, body.Forward())) * Degrees(1);
}

/// Leans the body into a bend and away from others. `turned` is in degrees, `ahead` is the distance run. Returns true
/// if it leans. Poses that lean to a side themselves, such as a dive, are left alone in bends.
bool FootPlacement::Lean(Pose& pose, float turned, float ahead, float seconds) {
    constexpr float kGravity = 22, kShare = 0.35f;       // people lean less than their balance would require
    constexpr float kTime = 0.12f, kTimeToPart = 0.05f;  // smoothing times in seconds
    if (seconds > 0) {
        const float aside = Radians(turned) * ahead / (seconds * seconds);
        const float wanted = pose.pelvisTurn.z == 0 ? kShare * Degrees(std::atan(aside / kGravity)) : 0;
        turnLean += (wanted - turnLean) * std::min(seconds / kTime, 1.0f);
        separationLean += (LeanFromOthers(pose) - separationLean) * std::min(seconds / kTimeToPart, 1.0f);
    }
    const Vec2 lean = separationLean + Vec2(turnLean, 0);
    if (glm::length(lean) < kSeenTurn) return false;
    const Quat tilt = glm::angleAxis(Radians(-lean.x), kForward) * glm::angleAxis(Radians(lean.y), kRight);
    for (Vec3* at : {&pose.pelvis, &pose.rightHand.at, &pose.leftHand.at}) *at = tilt * *at;
    pose.pelvisTurn += Vec3(lean.y, 0, -lean.x);
    pose.head += Vec3(-lean.y, 0, lean.x) / 2.0f;
    return true;
}

/// Turns the body after its object. True if it is still behind.
bool FootPlacement::Turn(Pose& pose, float turned) {
    heading += turned;
    const float rest = DeltaAngle(GetObject().Heading(), heading);
    if (std::abs(rest) < kSeenTurn) return false;
    const Quat turn = AroundY(rest);
    for (Vec3* at : {&pose.pelvis, &pose.rightFoot.at, &pose.leftFoot.at, &pose.rightHand.at, &pose.leftHand.at}) {
        *at = turn * *at;
    }
    for (Vec3* each : {&pose.pelvisTurn, &pose.rightFoot.turn, &pose.leftFoot.turn}) each->y += rest;
    return true;
}

FootPlacement::Foot FootPlacement::Posed(const Pose::Limb& limb) const {
    return {.posed = GetObject().PointToWorld(limb.at),
            .posedTurn = GetObject().Heading() + limb.turn.y,
            .isUp = IsUp(limb)};
}

/// If the body stands still, even small offsets are corrected.
bool FootPlacement::Foot::IsLeftBehind() const {
    const float far = isCalm ? 0.08f : 0.2f, turned = isCalm ? 12.0f : 30.0f;
    return glm::length(rest) > far || std::abs(restTurn) > turned;
}

/// It can't step while the pose has either foot in the air, unless it is far behind. Otherwise the body would float.
bool FootPlacement::Foot::MayStep(const Foot& other) const {
    constexpr float kFar = 0.5f;
    if (!IsLeftBehind() || step < 1 || other.step <= 0.5f) return false;
    return !(isUp || other.isUp) || glm::length(rest) > kFar;
}

void FootPlacement::Foot::ReduceOffset(float share) {
    const float left = 1 - std::min(share, 1.0f);
    rest *= left;
    restTurn *= left;
}

/// `isFree` means that the pose has the foot on its toes or in the air.
void FootPlacement::Foot::Follow(const Foot& now, bool isFree, float seconds) {
    // Units per second. Faster feet slide on purpose; greater changes are jumps in the pose.
    constexpr float kGlides = 9, kLeaps = 24;
    const Vec3 way = now.posed - posed, before = std::exchange(posedPace, way / seconds);
    const float turned = DeltaAngle(posedTurn, now.posedTurn), speed = glm::length(way) / seconds;
    posed = now.posed;
    posedTurn = now.posedTurn;
    isUp = now.isUp;
    // A velocity that lasts for two frames is a new velocity, not a jump.
    const bool hasLeapt = std::min(glm::distance(posedPace, pace), glm::distance(posedPace, before)) > kLeaps;
    if (!hasLeapt) pace = posedPace;
    isCalm = speed < 0.1f && std::abs(turned) < 10 * seconds;

    const bool isHeld = step == 1 && !isFree && speed < kGlides;
    if (isHeld || hasLeapt) {
        rest -= isHeld ? Flat(way) : way - pace * seconds;
        restTurn -= turned;
    }
    if (step < 1) {
        if (hasLeapt) step = std::min(step, 1 - step);  // same height as before, with at least half of the step left
        const float done = std::min(step + seconds / kStep, 1.0f);
        ReduceOffset((done - step) / (1 - step));
        step = done;
    } else if (!isHeld) {
        ReduceOffset(seconds / (isUp ? kSwing : kStep));
    }
}

/// Starts steps of feet that are left behind, one by one. The foot on the side of the turn goes first, so that the toes
/// never point at each other.
void FootPlacement::Step() {
    const bool turnsRight = right.restTurn + left.restTurn < 0;
    Foot &first = turnsRight ? right : left, &second = turnsRight ? left : right;
    if (first.MayStep(second)) first.step = 0;
    if (second.MayStep(first)) second.step = 0;
}

/// Moves a foot to where it is shown. False if the pose has it there.
bool FootPlacement::Place(const Foot& foot, Pose::Limb& limb) const {
    constexpr float kSeen = 0.005f;
    if (glm::length(foot.rest) < kSeen && std::abs(foot.restTurn) < kSeenTurn) return false;
    limb.at += glm::inverse(glm::mat3(GetObject().ToWorld())) * foot.rest;
    limb.at.y += 4 * kLift * foot.step * (1 - foot.step);
    limb.turn.y += foot.restTurn;
    return true;
}

bool FootPlacement::AdjustPose(Pose& pose) {
    // It starts again after a longer pause (in seconds) or a larger step.
    constexpr float kLongest = 0.1f, kFar = 1;
    constexpr float kFastestTurn = 900;  // degrees per second
    if (!IsEnabled()) return false;
    const double now = GetWorld().clock.Time();
    const float seconds = float(now - std::exchange(heldAt, now));
    const Vec3 before = std::exchange(at, GetObject().Position());
    const bool isNew = seconds < 0 || seconds > kLongest || glm::distance(before, at) > kFar;

    const float most = isNew ? 180 : kFastestTurn * seconds;
    const float turned = std::clamp(DeltaAngle(heading, GetObject().Heading()), -most, most);
    const bool leans = Lean(pose, turned, isNew ? 0 : glm::dot(at - before, GetObject().Forward()), seconds);
    const bool isTurned = Turn(pose, turned);
    for (const auto& [foot, limb] : {std::pair(&right, &pose.rightFoot), std::pair(&left, &pose.leftFoot)}) {
        if (isNew) *foot = Posed(*limb);
        if (seconds > 0) foot->Follow(Posed(*limb), !Stands(*limb), seconds);
    }
    Step();
    const bool isRightHeld = Place(right, pose.rightFoot), isLeftHeld = Place(left, pose.leftFoot);
    return leans || isTurned || isRightHeld || isLeftHeld;
}

}  // namespace Corvane::Engine
