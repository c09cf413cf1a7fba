#include "game/pitch/ball/BallMovement.h"

#include "engine/physics/Physics.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/MatchRules.h"

namespace Corvane::KeldarFootball {

constinit Event<const BallKick&> BallMovement::BallTrajectory;
constinit Event<> BallMovement::BallStopped;

void BallMovement::Describe(Type<BallMovement>& type) {
    type.Fields<&BallMovement::kickPhysics, &BallMovement::radius, &BallMovement::inAirThreshold>();
}

void BallMovement::OnCreate() {
    kickPhysics.ball.gravityY = GetWorld().GetService<Physics>().Gravity().y;
    kickPhysics.ball.timeStep = GetWorld().clock.fixedDeltaTime;
    defaultKickPhysics = kickPhysics;
}

void BallMovement::Init(BallController& owner) { ball = &owner; }

void BallMovement::OnStart() {
    const MatchRules* match = MatchRules::Instance();  // exists by now, regardless of the creation order
    if (match && match->CurrentSpecialMode() == SpecialMode::BouncyBall) {
        kickPhysics.ball.restitutionKoef = 0.9f;
        kickPhysics.ball.upwardSpeedWhileSliding = 5;
        defaultKickPhysics = kickPhysics;
        trajectoryData.reset();
    }
    StartRoutine(PrepareTrajectories());
}

Routine BallMovement::PrepareTrajectories() {
    co_await GetWorld().YieldToNextFrame();
    TrajectoryData();
}

TrajectorySampleData& BallMovement::TrajectoryData() {
    if (!trajectoryData) trajectoryData = std::make_unique<TrajectorySampleData>(kickPhysics);
    return *trajectoryData;
}

void BallMovement::Update() {
    if (!isMoving || !isApproachingTarget) return;
    const float distance = glm::distance(moveTarget, GetObject().Position());
    if (distance > lastTargetDistance) {
        isApproachingTarget = false;
        ball->TargetReached();
    }
    lastTargetDistance = distance;
}

// ---- Kicks ----

Vec3 BallMovement::ClampToGround(Vec3 position) const {
    return {position.x, std::max(position.y, DefaultY()), position.z};
}

void BallMovement::Kick(const Launch& launch) {
    const Vec3 from = LaunchPosition();
    isMoving = true;
    inactiveTimer = 0;
    isShot = launch.isShot;
    kickType = launch.kickType;
    velocity = launch.velocity;
    if (launch.target) {
        moveTarget = {launch.target->x, DefaultY(), launch.target->z};
        lastTargetDistance = glm::distance(moveTarget, from);
        UpdateForwardDirection();
    } else {
        UpdateTargetPosition();
    }
    isApproachingTarget = launch.target.has_value();
    DoShot();
    NotifyGoals(launch.power);
}

void BallMovement::NotifyGoals(float power) const {
    BallTrajectory.Raise(
        {.startPosition = LaunchPosition(), .velocity = velocity, .shotPower = power, .kickType = kickType});
}

/// The launch velocity of the selected trajectory in the given direction.
Vec3 BallMovement::LaunchVelocity(Vec3 direction, KickType type) const {
    const float power = float(currentTrajectory->shotPowerPerc) / 100;
    return kickPhysics.GetAngleShotVelocity(float(currentTrajectory->angle), power, Normalized(direction), type);
}

void BallMovement::PassTo(Vec3 target, float passPower, bool isGk) {
    const Vec3 from = LaunchPosition();
    target = ClampToGround(target);
    const Vec3 launch = currentTrajectory ? LaunchVelocity(target - from, KickType::Pass)
                                          : kickPhysics.DeterminePassPower(from, target, passPower, isGk);
    Kick({.velocity = launch, .power = passPower, .target = target});
}

void BallMovement::ThrowTo(Vec3 target) {
    constexpr float kPower = 0.8f, kElevation = 40;
    const Vec3 from = LaunchPosition();
    target = ClampToGround(target);
    const Vec3 launch = currentTrajectory ? LaunchVelocity(target - from, KickType::ThrowIn)
                                          : kickPhysics.DetermineThrowPower(from, target, kPower, kElevation);
    Kick({.velocity = launch, .power = kPower, .target = target});
}

void BallMovement::ShootTo(Vec3 target, float shotPower, float elevationFactor) {
    const Vec3 launch =
        kickPhysics.DetermineShotPower(LaunchPosition(), ClampToGround(target), shotPower, elevationFactor, false);
    Kick({.velocity = launch, .power = shotPower, .isShot = true, .kickType = KickType::Shot});
}

void BallMovement::SwipeShootByDir(Vec3 target, float shotPower, float swipeTime, bool isGk) {
    const float power = shotPower * kickPhysics.swipePowerMult;
    const Vec3 launch = kickPhysics.DetermineShotPower(LaunchPosition(), ClampToGround(target), power, 1, isGk);
    Kick({.velocity = launch * Lerp(1, kickPhysics.forceDecBySwipeTime, swipeTime),
          .power = power,
          .isShot = true,
          .kickType = isGk ? KickType::Pass : KickType::Shot});
}

void BallMovement::SwipePenaltyShootByDir(Vec3 target, float shotPower, float swipeTime) {
    const float power = shotPower * kickPhysics.swipePowerMult;
    const Vec3 launch = kickPhysics.DeterminePenaltyShotPower(LaunchPosition(), ClampToGround(target), power);
    Kick({.velocity = launch * (1 - 0.1f * Clamp01(swipeTime)),
          .power = power,
          .isShot = true,
          .kickType = KickType::Shot});
}

void BallMovement::ShootByAngle(float elevation, float shotPower, Vec3 direction) {
    Kick({.velocity = kickPhysics.GetAngleShotVelocity(elevation, shotPower, direction, KickType::Shot),
          .power = shotPower,
          .isShot = true,
          .kickType = KickType::Shot});
}

void BallMovement::ShootByAngle(Vec2 angle, float shotPower) {
    Kick({.velocity = kickPhysics.GetAngleShotVelocity(angle, shotPower, KickType::Shot),
          .power = shotPower,
          .isShot = true});
}

void BallMovement::PassByAngle(Vec2 angle, float shotPower, KickType type) {
    Kick({.velocity = kickPhysics.GetAngleShotVelocity(angle, shotPower, type), .power = shotPower});
}

void BallMovement::PrepareShootByAngle(Vec3 target, float shotPower, float prepareTime) {
    const Vec3 from = LaunchPosition();
    BallTrajectory.Raise({.startPosition = from,
                          .velocity = kickPhysics.DetermineShotPower(from, target, shotPower, 1, false),
                          .shotPower = shotPower,
                          .kickType = KickType::Shot,
                          .isBeforeShot = true,
                          .beforeShotTime = prepareTime});
}

void BallMovement::PreparePenaltyShootByAngle(Vec2 angle, float shotPower) {
    BallTrajectory.Raise({.startPosition = LaunchPosition(),
                          .velocity = kickPhysics.GetAngleShotVelocity(angle, shotPower, KickType::Shot),
                          .shotPower = shotPower,
                          .isBeforeShot = true});
}

// ---- Target ----

Vec3 BallMovement::LandingPoint(Vec3 launchVelocity, KickType type) const {
    BallPhysicsProperties flight = kickPhysics.ball;
    flight.gravityY = FlightGravity(kickPhysics.ball, type);
    const Vec3 landing = FootballMath::KamDopadne(LaunchPosition(), launchVelocity, flight).position;
    return {landing.x, DefaultY(), landing.z};
}

void BallMovement::UpdateTargetPosition() {
    moveTarget = LandingPoint(velocity, kickType);
    UpdateForwardDirection();
}

Vec3 BallMovement::CornerLandingPoint(float elevation, float shotPower, Vec3 direction) const {
    return LandingPoint(kickPhysics.GetAngleShotVelocity(elevation, shotPower, direction, KickType::Shot),
                        KickType::Pass);
}

void BallMovement::OnDeflected() {
    UpdateTargetPosition();
    NotifyGoals();
}

void BallMovement::NotifyGoals() const {
    constexpr float kHardestShot = 40;  // units per second
    NotifyGoals(Clamp01(glm::length(velocity) / kHardestShot));
}

void BallMovement::UpdateForwardDirection() { forward = Flat(Normalized(velocity)); }

bool BallMovement::InAir() const { return GetObject().Position().y > inAirThreshold; }

bool BallMovement::IsHighBall() const {
    constexpr float kMinHeight = 3;  // units
    const float verticalSpeed = std::max(velocity.y, 0.0f);
    return GetObject().Position().y - verticalSpeed * verticalSpeed / (2 * kickPhysics.ball.gravityY) >= kMinHeight;
}

float BallMovement::SpeedAfterPunch() const { return GameBase::Settings().punchedBallSpeed * glm::length(velocity); }

Vec3 BallMovement::ReceivingPosition() const {
    constexpr float kBeforeTarget = 4;
    const Vec3 direction = Normalized(Flat(moveTarget - GetObject().Position()));
    return IsHighBall() ? moveTarget - direction * kBeforeTarget : moveTarget;
}

float BallMovement::TimeToReach(Vec3 target) const {
    constexpr float kImmediately = 0.02f, kNever = -1;
    const Vec3 from = GetObject().Position();
    target.y = DefaultY();
    const float tolerance = std::sqrt(kickPhysics.ball.stopSqrMag);
    if (glm::distance(from, target) <= tolerance) return kImmediately;
    if (glm::dot(velocity, target - from) <= 0) return kNever;

    const auto hasArrived = [&](Vec3 point) {
        const Vec3 offset = Flat(target - point);
        return glm::length(offset) <= tolerance || glm::dot(offset, velocity) < 0;
    };
    return KeldarFootball::BallTrajectory(kickPhysics.ball, kickType)
        .KdeSkonci(
            from, velocity, [](const BallTrajectoryPoint&) {}, hasArrived)
        .time;
}

Vec3 BallMovement::InterceptionPoint(Vec3 runner, float runnerSpeed, float secondsBefore) const {
    std::optional<Vec3> meeting;
    const auto step = [&](const BallTrajectoryPoint& point) {
        const float distance = glm::distance(Flat(point.position), Flat(runner));
        if (!meeting && distance <= (point.time - secondsBefore) * runnerSpeed) meeting = point.position;
    };
    const auto end = KeldarFootball::BallTrajectory(kickPhysics.ball, kickType)
                         .KdeSkonci(GetObject().Position(), velocity, step, [&](Vec3) { return meeting.has_value(); });
    return meeting.value_or(end.position);
}

// ---- Overrides for training levels ----

void BallMovement::SetRefGoalHeights(float min, float max) {
    kickPhysics.refGoalHeightMin = min;
    kickPhysics.refGoalHeightMax = max;
}

void BallMovement::SetMinShotAngles(float lower, float upper) {
    kickPhysics.minShotAngleLower = lower;
    kickPhysics.minShotAngleUpper = upper;
}

void BallMovement::SetShootTargetRefDistances(float min, float max) {
    kickPhysics.shootTargetRefMinDistance = min;
    kickPhysics.shootTargetRefMaxDistance = max;
}

// ---- Holding and releasing ----

void BallMovement::Stop() {
    if (isMoving) currentTrajectory = nullptr;
    isMoving = isShot = false;
    velocity = kZero;
}

void BallMovement::ChangeParent(Object* parent) {
    if (parent) currentTrajectory = nullptr;
    isApproachingTarget = false;
    UpdateKinematicChange();
}

void BallMovement::UpdateKinematicChange() { lastKinematicChangeFrame = GetWorld().clock.FrameNumber(); }
bool BallMovement::CanEnterTrigger() const { return GetWorld().clock.FrameNumber() != lastKinematicChangeFrame; }
bool BallMovement::CanEnterCollision() const { return GetWorld().clock.FrameNumber() - lastKinematicChangeFrame > 2; }

}  // namespace Corvane::KeldarFootball
