// Part of NewPlayerController: running in a direction, to a point or after a loose ball, and stopping.

#include "game/control/footballer/Smoothing.h"
#include "game/legacy/control/NewPlayerController.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::Player::v2 {

// ---- Movement commands ----

bool NewPlayerController::InputMovePlayerTo(Vec3 destination, bool allowSprint, bool isDirection, Callback reached) {
    if (lockedOnBall || body.IsFull(NewBodyState::Slide | NewBodyState::Fall)) return false;
    hasInput = true;
    return LegacyController::InputMovePlayerTo(destination, allowSprint, isDirection, std::move(reached));
}

bool NewPlayerController::MovePlayerTo(Vec3 destination, bool allowSprint, bool isDirection, Callback reached) {
    // Near a target he slows down to avoid circling it.
    constexpr float kAlreadyThere = 0.1f, kNear = 6, kSlowest = 0.3f;
    const Vec3 way = isDirection ? -Flat(destination) : Flat(destination - Position());
    if (blockInput || (!isDirection && glm::length(way) < kAlreadyThere)) return false;

    inactivityTimer = 0;
    turnTarget.reset();
    if (!lockedMovement) isRunning = true;
    hasTarget = !isDirection;
    if (hasTarget) {
        moveTarget = Flat(destination);
        if (reached) movementCallback = std::move(reached);
        hadTarget = false;
    }
    AimAlong(isDirection ? way : Normalized(way), allowSprint);
    steering = {};
    DestinationToWorldSpace(Ahead(), desiredDir, steering, body.IsFull(NewBodyState::Pivot));
    if (hasTarget && glm::length(way) < kNear) steering.speed *= Lerp(kSlowest, 1, glm::dot(Ahead(), desiredDir));
    Accelerate();
    Steer();
    return true;
}

bool NewPlayerController::Walk() {
    if (blockInput) return false;
    return isWalking = true;
}

void NewPlayerController::SetIsPlayerControlled(bool controlled) {
    LegacyController::SetIsPlayerControlled(controlled);
    if (controlled && hasTarget && !hasInput) TargetReached();
}

Vec3 NewPlayerController::LookDirection() const {
    return !lockedMovement && (hasInput || hadInput) ? desiredDir : GetObject().Forward();
}

// ---- Desired direction and speed ----

/// A footballer controlled by the player turns with a delay, and a sharp turn ends his sprint.
void NewPlayerController::AimAlong(Vec3 wish, bool allowSprint) {
    constexpr float kSharp = 0.9f;
    desiredDir = wish;
    if (!IsHuman()) {
        timedDir = wish;
        turnDot = 1;
        sprintIsAllowed = allowSprint;
        return;
    }
    const float rate = lockedMovement ? settings.lockedTurnSpeed : settings.turnSpeed;
    const bool turnsAtOnce = std::exchange(wasLockedOnBall, false);
    if (!turnsAtOnce) timedDir = FromYaw(LerpAngle(Yaw(timedDir), Yaw(wish), rate * Delta()));
    if (isSprinting && glm::dot(timedDir, wish) < kSharp) UpdateSprint(false);
    if (turnsAtOnce) timedDir = wish;
    turnDot = glm::dot(timedDir, wish);
}

float NewPlayerController::SpeedCap() const {
    if (isWalking) return settings.walkingMaxSpeed;
    const Team* team = player->ParentTeam();
    const bool chases = team && !team->HasBall() && player->PositionType() == TeamPositionType::Defender;
    return (isSprinting && stamina > 0 ? settings.sprintMovementMult : 1) *
           (chases ? settings.defenderMovementMult : 1) * (HasBall() ? settings.movementPenaltyWithBall : 1) *
           globalSpeedMod;
}

void NewPlayerController::Accelerate() {
    const float time = HasBall() ? settings.accelerationWBall : settings.acceleration;
    speed = SmoothDamp(speed, steering.speed * SpeedCap(), speedVelocity, time, Delta());
}

/// Turns him in an arc. With the ball, a large turn is a single step instead, which starts once his direction is
/// settled.
void NewPlayerController::Steer() {
    constexpr float kSlow = 0.1f, kRound = 135;
    const bool isRound = HasBall() && speed > kSlow && std::abs(steering.angle) > kRound;
    const bool pivots = body.IsFull(NewBodyState::Pivot);
    if (!pivots) {
        animator->SetFloat("angle", isRound ? steering.angle : 0);
        if (speed > kSlow && !isRound) RotatePlayer(steering.angle);
    }
    animator->SetBool("waitForTurn", isRound && !pivots && turnDot < 0.95f);
}

void NewPlayerController::RotatePlayer(float angle) {
    constexpr float kFast = 1.4f, kSlowness = 1.54f;
    if (lockedMovement || marked || body.IsActing()) return;
    const float rate = speed > kFast ? settings.rotSpeed / (speed * kSlowness) : settings.rotSpeed;
    GetObject().SetRotation(AroundY(angle * rate * Delta()) * GetObject().Rotation());
}

// ---- Running to a point ----

void NewPlayerController::FollowTarget() {
    isWaitingForBall = false;
    if (!hasTarget) return;
    const float reach = isSprinting ? 15 : isWalking ? 5 : 2.25f;  // squared distance
    const Vec3 way = Flat(moveTarget - Position());
    const bool isThere = glm::dot(way, way) < reach;
    if (!lockedOnBall) return isThere ? TargetReached() : void(MovePlayerTo(moveTarget, sprintIsAllowed, false, {}));
    const BallController& ball = *BallController::Instance();
    isWaitingForBall = isThere && !ball.CanBeFocused();  // the ball will land here
    if (!isWaitingForBall) MovePlayerTo(ball.CanBeFocused() ? ball.Position() : ball.Target(), false, false, {});
}

void NewPlayerController::TargetReached() {
    player->FinishMoving();
    hasTarget = false;
    hadTarget = true;
    if (movementCallback) std::exchange(movementCallback, {})();
}

void NewPlayerController::LockOnBall(bool on) {
    if (!std::exchange(lockedOnBall, on) || on || !IsMoving()) return;
    hasTarget = false;
    hadTarget = wasLockedOnBall = true;
}

// ---- Stopping ----

void NewPlayerController::SlowDownWithoutInput() {
    if (hasInput || body.IsFull(NewBodyState::Trick)) return;
    if (IsHuman() && !hadInput) timedDir = Ahead();
    if (hadInput || (hasTarget && !isWaitingForBall)) return;
    speed = SmoothDamp(speed, 0, speedVelocity, settings.decceleration, Delta());
    if (speed < kStanding) speed = speedVelocity = 0;
    if (!hadTarget && topSpeed > 0) FinishShortRun();
    topSpeed = 0;
}

/// After a short flick of the stick, he turns on the spot.
void NewPlayerController::FinishShortRun() {
    constexpr float kShortRun = 0.5f;
    if (topSpeed >= kShortRun || lockedMovement || desiredDir == kZero) return;
    turnTarget = desiredDir;
    animator->SetFloat("angle", 0);
    animator->SetBool("waitForTurn", false);
}

bool NewPlayerController::StopCharacter(bool stopNav, bool force) {
    movementPath.clear();
    if (body.IsFull(NewBodyState::Stopping)) return false;
    player->FinishMoving();
    isRunning = sprintIsAllowed = isWalking = hasTarget = isMarking = false;
    topSpeed = 0;
    UpdateSprint(false);
    LockOnBall(false);
    movementCallback = nullptr;
    animator->SetFloat("angle", 0);
    animator->SetBool("waitForTurn", false);
    if (!force || body.IsIdleFull()) return false;

    static constexpr const char* kActions[] = {"pass",    "kick", "trick",   "tackle", "slide",
                                               "throwin", "rohr", "stagger", "fall"};
    waitToCelebrate = false;
    StopTrick(false);
    if (stopNav || !body.Is(NewBodyState::Locomotion)) {
        CancelAction(kActions);
    } else {
        animator->SetTrigger("stop");
    }
    return true;
}

}  // namespace Corvane::KeldarFootball::Player::v2
