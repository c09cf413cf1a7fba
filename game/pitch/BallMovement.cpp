#include "game/pitch/BallMovement.h"

#include "engine/physics/Physics.h"
#include "game/pitch/BallController.h"
#include "game/pitch/MatchRules.h"

namespace Corvane::KeldarFootball {

void BallMovement::Describe(Type<BallMovement>& type) {
    type.Field("rules", &BallMovement::rules);
    type.Field("radius", &BallMovement::radius);
    type.Field("inAirThreshold", &BallMovement::inAirThreshold);
}

void BallMovement::OnCreate() {
    rules.ball.gravityY = GetWorld().Use<Physics>().Gravity().y;
    rules.ball.timeStep = GetWorld().clock.fixedDelta;
    const MatchRules* match = MatchRules::Instance();
    if (match && match->Mode() == SpecialMode::BouncyBall) rules.ball.restitutionKoef = 0.9f;
    rulesOfScene = rules;
}

void BallMovement::Update() {
    if (!isMoving || !waitingForTargetReach) return;
    const float distance = glm::distance(moveTarget, GetObject().Position());
    if (distance > lastTargetDistance) {
        waitingForTargetReach = false;
        ball->TargetReached();
    } else {
        lastTargetDistance = distance;
    }
}

// ---- Towards a target ----

void BallMovement::PassTo(Vec3 target, float shotPower, bool canBeOneTouchPass, bool isGk) {
    canBeOneTouch = canBeOneTouchPass;
    Launch launch{.power = shotPower, .target = target};
    const Vec3 from = LaunchPosition();
    launch.velocity = currentTrajectory ? TrajectoryVelocity(target - from, KickType::Pass)
                                        : rules.DeterminePassPower(from, target, shotPower, isGk);
    Kick(launch);
}

void BallMovement::ThrowTo(Vec3 target) {
    constexpr float kPower = 0.8f, kElevation = 40;
    canBeOneTouch = false;
    const Vec3 from = LaunchPosition();
    const Vec3 velocity = currentTrajectory ? TrajectoryVelocity(target - from, KickType::ThrowIn)
                                            : rules.DetermineThrowPower(from, target, kPower, kElevation);
    Kick({.velocity = velocity, .power = kPower, .target = target});
}

Vec3 BallMovement::TrajectoryVelocity(Vec3 way, KickType type) const {
    return rules.GetAngleShotVelocity(float(currentTrajectory->angle), float(currentTrajectory->shotPowerPerc) / 100,
                                      Normalized(way), type);
}

void BallMovement::ShootTo(Vec3 target, float shotPower, float angleMult) {
    canBeOneTouch = false;
    Shoot(target, shotPower, angleMult, 1, false);
}

void BallMovement::SwipeShootByDir(Vec3 target, float shotPower, float swipeTime, bool gkMode) {
    Shoot(target, shotPower * rules.shotAnglePowerMod, 1, Lerp(1, rules.forceDecBySwipeTime, swipeTime), gkMode);
}

/// A keeper's shot flies like a pass.
void BallMovement::Shoot(Vec3 target, float shotPower, float angleMult, float speedShare, bool isGk) {
    const Vec3 velocity = rules.DetermineShotPower(LaunchPosition(), OnGround(target), shotPower, angleMult, isGk);
    Kick({.velocity = velocity * speedShare, .power = shotPower, .isShot = !isGk, .fliesLikeShot = !isGk});
}

void BallMovement::SwipePenaltyShootByDir(Vec3 target, float shotPower, float swipeTime) {
    const float power = shotPower * rules.shotAnglePowerMod;
    const Vec3 velocity = rules.DeterminePenaltyShotPower(LaunchPosition(), OnGround(target), power);
    Kick({.velocity = velocity * (1 - 0.1f * Clamp01(swipeTime)), .power = power, .isShot = true, .fliesLikeShot = true});
}

// ---- By angle ----

void BallMovement::ShootByAngle(Vec3 target, float shotPower) {
    canBeOneTouch = false;
    const Vec3 velocity = rules.DetermineShotPower(OnGround(GetObject().Position()), target, shotPower, 1, false);
    Kick({.velocity = velocity, .power = shotPower, .isShot = true, .fliesLikeShot = true});
}

void BallMovement::ShootByAngle(float elevation, float shotPower, Vec3 direction) {
    canBeOneTouch = false;
    const Vec3 velocity = rules.GetAngleShotVelocity(elevation, shotPower, direction, KickType::Shot);
    Kick({.velocity = velocity, .power = shotPower, .isShot = true, .fliesLikeShot = true});
}
