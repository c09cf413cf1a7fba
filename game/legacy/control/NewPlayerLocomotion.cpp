// Part of NewPlayerController: running in a direction, to a point or after a loose ball, and stopping.

#include "game/control/footballer/Smoothing.h"
#include "game/legacy/control/NewPlayerController.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::Player::v2 {

// ---- Movement commands ----

bool NewPlayerController::InputMovePlayerTo(Vec3 destination, bool allowSprint, bool isDirection, Callback onReached) {
    // Returns before `hasInput` is set, so rejected input doesn't keep SlowDownWithoutInput from
    // braking him.
    if (lockedOnBall || stateTracker.IsInOrEnteringAnyOf(AnimatorStateTracker::Slide | AnimatorStateTracker::Fall))
        return false;
    hasInput = true;
    return LegacyPlayerController::InputMovePlayerTo(destination, allowSprint, isDirection, std::move(onReached));
}

bool NewPlayerController::MovePlayerTo(Vec3 destination, bool allowSprint, bool isDirection, Callback onReached) {
    // Near his target, the footballer slows down until he faces it. Otherwise, he might run in circles around it.
    constexpr float kMinDistance = 0.1f, kNear = 6, kMinSpeedFactor = 0.3f;
    // A direction is passed in reversed: (0, 0, 1) makes him run towards -z. A destination is used
    // as it is.
    const Vec3 offset = isDirection ? -Flat(destination) : Flat(destination - Position());
    if (blockInput || (!isDirection && glm::length(offset) < kMinDistance)) return false;

    inactivityTimer = 0;
    turnInPlaceDirection.reset();
    if (!lockedMovement) isRunning = true;
    hasTarget = !isDirection;
    if (hasTarget) {
        moveTarget = Flat(destination);
        // FollowTarget repeats this call with an empty callback, which must not erase the one from
        // the original command.
        if (onReached) movementCallback = std::move(onReached);
        hasReachedTarget = false;
    }
    SetDesiredDirection(isDirection ? offset : Normalized(offset), allowSprint);
    locomotionParams = {};
    DestinationToWorldSpace(FacingDirection(), desiredDirection, locomotionParams,
                            stateTracker.IsInOrEnteringAnyOf(AnimatorStateTracker::Pivot));
    // The factor is 1 when he faces the target, 0.65 at 60 degrees and 0.3 at 90 degrees.
    if (hasTarget && glm::length(offset) < kNear)
        locomotionParams.speed *= Lerp(kMinSpeedFactor, 1, glm::dot(FacingDirection(), desiredDirection));
    // The speed has to be updated first, because UpdateTurning uses it to choose between an arc
    // and a pivot.
    Accelerate();
    UpdateTurning();
    return true;
}

bool NewPlayerController::Walk() {
    if (blockInput) return false;
    return isWalking = true;
}

void NewPlayerController::SetIsPlayerControlled(bool controlled) {
    LegacyPlayerController::SetIsPlayerControlled(controlled);
    // Ends a run that was under way when the player takes over, and still calls its callback, so
    // whoever ordered the run is notified.
    if (controlled && hasTarget && !hasInput) TargetReached();
}

Vec3 NewPlayerController::LookDirection() const {
    return !lockedMovement && (hasInput || hadInputLastFrame) ? desiredDirection : GetObject().Forward();
}

// ---- Desired direction and speed ----

/// Sets the running direction. If the player controls the footballer, he turns gradually, and a sharp turn ends his
/// sprint.
void NewPlayerController::SetDesiredDirection(Vec3 direction, bool allowSprint) {
    constexpr float kSharpTurnCosine = 0.9f;
    desiredDirection = direction;
    if (!IsPlayerControlled()) {
        smoothedDirection = direction;
        turnAlignment = 1;
        isSprintAllowed = allowSprint;
        return;
    }
    const float turnRate = lockedMovement ? settings.lockedTurnSpeed : settings.turnSpeed;
    // Reading the flag also clears it, so only the first command after a chase skips the
    // smoothing.
    const bool isInstantTurn = std::exchange(wasLockedOnBall, false);
    // With a rate of 8 and a frame of 0.02 seconds, he covers 16% of the remaining angle, so 14.4
    // of 90 degrees.
    if (!isInstantTurn)
        smoothedDirection = DirectionFromYaw(LerpAngle(Yaw(smoothedDirection), Yaw(direction), turnRate * DeltaTime()));
    // Ends the sprint above about 26 degrees. The test has to precede the instant turn below,
    // which would make the two directions equal and hide a sharp turn.
    if (isSprinting && glm::dot(smoothedDirection, direction) < kSharpTurnCosine) UpdateSprint(false);
    if (isInstantTurn) smoothedDirection = direction;
    turnAlignment = glm::dot(smoothedDirection, direction);
}

float NewPlayerController::SpeedLimit() const {
    if (isWalking) return settings.walkingMaxSpeed;
    const Team* team = player->ParentTeam();
    const bool isDefending = team && !team->HasBall() && player->PositionType() == TeamPositionType::Defender;
    // The factors multiply: with the default settings, a sprinting defender whose team lacks the
    // ball gets 2 * 1.1 = 2.2. Without stamina, the sprint factor falls back to 1.
    return (isSprinting && stamina > 0 ? settings.sprintMovementMult : 1) *
           (isDefending ? settings.defenderMovementMult : 1) * (HasBall() ? settings.movementPenaltyWithBall : 1) *
           globalSpeedMod;
}

void NewPlayerController::Accelerate() {
    const float time = HasBall() ? settings.accelerationWBall : settings.acceleration;
    // `speedVelocity` carries over between frames and is shared with SlowDownWithoutInput, so
    // switching between speeding up and braking stays smooth.
    speed = SmoothDamp(speed, locomotionParams.speed * SpeedLimit(), speedVelocity, time, DeltaTime());
}

/// Turns the footballer in an arc. If he has the ball, he makes large turns in a single step instead, once the desired
/// direction no longer changes.
void NewPlayerController::UpdateTurning() {
    constexpr float kMinSpeed = 0.1f, kLargeTurn = 135;
    const bool isLargeTurn = HasBall() && speed > kMinSpeed && std::abs(locomotionParams.angle) > kLargeTurn;
    const bool isPivoting = stateTracker.IsInOrEnteringAnyOf(AnimatorStateTracker::Pivot);
    if (!isPivoting) {
        // Left untouched during a pivot, so the angle that started it stays in place until
        // OnStateExit resets it.
        animator->SetFloat("angle", isLargeTurn ? locomotionParams.angle : 0);
        if (speed > kMinSpeed && !isLargeTurn) RotatePlayer(locomotionParams.angle);
    }
    // Holds the pivot back until the smoothed direction is within about 18 degrees of the desired
    // one. For a footballer not controlled by the player, the alignment is 1, so he doesn't wait.
    animator->SetBool("waitForTurn", isLargeTurn && !isPivoting && turnAlignment < 0.95f);
}

void NewPlayerController::RotatePlayer(float angle) {
    constexpr float kFastSpeed = 1.4f, kFastTurnDivisor = 1.54f;
    if (lockedMovement || markedOpponent || stateTracker.IsPerformingAction()) return;
    // Fast running widens the arc: with the default settings, the rate is 4 up to a speed of 1.4,
    // but about 1.3 at a speed of 2.
    const float turnRate = speed > kFastSpeed ? settings.rotSpeed / (speed * kFastTurnDivisor) : settings.rotSpeed;
    GetObject().SetRotation(YawRotation(angle * turnRate * DeltaTime()) * GetObject().Rotation());
}

// ---- Running to a point ----

void NewPlayerController::FollowTarget() {
    isWaitingForBall = false;
    if (!hasTarget) return;
    // The reach is about 3.9 when sprinting, 2.2 when walking and 1.5 when running.
    const float squaredReach = isSprinting ? 15 : isWalking ? 5 : 2.25f;  // squared distance
    const Vec3 toTarget = Flat(moveTarget - Position());
    const bool hasArrived = glm::dot(toTarget, toTarget) < squaredReach;
    if (!lockedOnBall) return hasArrived ? TargetReached() : void(MovePlayerTo(moveTarget, isSprintAllowed, false, {}));
    const BallController& ball = *BallController::Instance();
    isWaitingForBall = hasArrived && !ball.CanBeFocused();  // the ball will land here
    if (!isWaitingForBall) MovePlayerTo(ball.CanBeFocused() ? ball.Position() : ball.Target(), false, false, {});
}

void NewPlayerController::TargetReached() {
    player->FinishMoving();
    hasTarget = false;
    hasReachedTarget = true;
    // The member is emptied before the call, so the callback can start a new run with its own
    // callback without losing it.
    if (movementCallback) std::exchange(movementCallback, {})();
}

void NewPlayerController::LockOnBall(bool on) {
    // Goes on only when a chase is released while he is moving. The target is then dropped without
    // its callback, and `hasReachedTarget` prevents a turn in place.
    if (!std::exchange(lockedOnBall, on) || on || !IsMoving()) return;
    hasTarget = false;
    hasReachedTarget = wasLockedOnBall = true;
}

// ---- Stopping ----

void NewPlayerController::SlowDownWithoutInput() {
    if (hasInput || stateTracker.IsInOrEnteringAnyOf(AnimatorStateTracker::Trick)) return;
    if (IsPlayerControlled() && !hadInputLastFrame) smoothedDirection = FacingDirection();
    // Input from the last frame still counts, so he doesn't brake between two consecutive input
    // frames.
    if (hadInputLastFrame || (hasTarget && !isWaitingForBall)) return;
    speed = SmoothDamp(speed, 0, speedVelocity, settings.decceleration, DeltaTime());
    // Damping only approaches 0, so the rest is cut off. The stored velocity is cleared too, or it
    // would affect the next start.
    if (speed < kMinMovingSpeed) speed = speedVelocity = 0;
    if (!hasReachedTarget && topSpeed > 0) FinishShortRun();
    topSpeed = 0;
}

/// Makes the footballer turn in place if he has barely moved, as after a short flick of the stick.
void NewPlayerController::FinishShortRun() {
    constexpr float kShortRun = 0.5f;
    if (topSpeed >= kShortRun || lockedMovement || desiredDirection == kZero) return;
    // ApplyRootMotion carries out the turn over the next frames and clears the direction once he
    // is within 1 degree of it.
    turnInPlaceDirection = desiredDirection;
    animator->SetFloat("angle", 0);
    animator->SetBool("waitForTurn", false);
}

// Returns true only if a forced stop had to interrupt something. If he is already stopping, only
// the path is cleared.
bool NewPlayerController::StopCharacter(bool stopNav, bool force) {
    movementPath.clear();
    if (stateTracker.IsInOrEnteringAnyOf(AnimatorStateTracker::Stopping)) return false;
    player->FinishMoving();
    isRunning = isSprintAllowed = isWalking = hasTarget = isMarking = false;
    topSpeed = 0;
    UpdateSprint(false);
    LockOnBall(false);
    // The callback is discarded without being called, unlike in TargetReached, because the target
    // wasn't reached.
    movementCallback = nullptr;
    animator->SetFloat("angle", 0);
    animator->SetBool("waitForTurn", false);
    // An unforced stop ends here: running actions continue, and the speed fades out in
    // SlowDownWithoutInput.
    if (!force || stateTracker.IsFullyIdle()) return false;

    // Contains the actions started by NewPlayerActions.cpp. A new action has to be added here, or
    // a forced stop won't cancel it.
    static constexpr const char* kActions[] = {"pass",    "kick", "trick",   "tackle", "slide",
                                               "throwin", "rohr", "stagger", "fall"};
    isWaitingToCelebrate = false;
    StopTrick(false);
    if (stopNav || !stateTracker.IsInAnyOf(AnimatorStateTracker::Locomotion)) {
        CancelAction(kActions);
    } else {
        // Reached only from a locomotion state, where there is no action to cancel and a stop can
        // be animated instead.
        animator->SetTrigger("stop");
    }
    return true;
}

}  // namespace Corvane::KeldarFootball::Player::v2
