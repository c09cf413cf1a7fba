/*
 * Turns movement commands into calls to PlayerMovement and keeps the animator's gait, speed and
 * sprint values in step with them. A command passes through MovePlayerTo, which may hand it to a
 * turn with the ball, mark an opponent or start a run. Update then ends runs that have finished
 * and counts down the cooldown and the delayed stop, while LateUpdate notices when input ends.
 * StopCharacter is where these paths meet to reset the shared movement state, and its forced form
 * also cancels actions.
 */
#include "game/legacy/control/PlayerController.h"

#include "game/pitch/ball/BallController.h"
#include "game/pitch/marks/Sipka.h"

namespace Corvane::KeldarFootball::Player::v1 {

namespace {
const ComponentRegistration<PlayerController> kPlayerController;
}

void PlayerController::Describe(Engine::Type<PlayerController>& type) {
    type.Base<LegacyPlayerController>();
    type.Fields<&PlayerController::movementPenaltyWithBall, &PlayerController::stopCharacterAfterRelease,
                &PlayerController::turnTimeout>();
    type.RequireActions({"Pass", "Shoot", "DoPenaltyKick", "Throw", "Tackle", "SlideTackle"});
}

void PlayerController::OnCreate() {
    LegacyPlayerController::OnCreate();
    movement = GetObject().Get<PlayerMovement>();
    // The other methods use movement without checking it, so a missing component has to be
    // reported here.
    if (!movement) Fail("a legacy PlayerController needs a PlayerMovement on the same object");
    movement->Init(*this);
}

// ---- Frame update ----

void PlayerController::Update() {
    constexpr float kSprintSteps = 1.2f, kChange = 2, kAfterTackle = 1;
    // Having the ball ends the approach to it, and releasing the lock lets the next command
    // through without a cooldown.
    if (HasBall()) LockOnBall(false);
    StopFinishedChase();
    UpdateTimers(kAfterTackle);
    // Stop the running animation, which may still be playing, for example after a chase that ended at the ball.
    if (!isMovementActive && !IsMoving()) animator->SetBool("running", false);
    if (isMovementActive && !currentStateRule && !lockedOnBall) {
        // PlayerMovement has finished while the flag still says a run is active, so the gait flags
        // and sprint state are cleaned up here.
        if (!IsMoving()) {
            StopCharacter(false, false);
        } else if (!animator->GetBool("strafe")) {
            // Sprinting raises the factor from 1 to 1.2 at 2 per second, which takes about 0.1
            // seconds, and it falls back at the same rate.
            sprintSpeedFactor = MoveTowards(sprintSpeedFactor, isSprinting ? kSprintSteps : 1, kChange * DeltaTime());
            SetMovementAxis(sprintSpeedFactor, 0);
        }
    }
    // The cooldown counts down only with the ball, and losing the ball clears it.
    turnCooldown = HasBall() ? std::max(0.0f, turnCooldown - DeltaTime()) : 0;
    // The delay does not run while the footballer is locked on the ball, because the countdown is
    // the last condition to be evaluated.
    if (stopDelay && !lockedOnBall && (*stopDelay -= DeltaTime()) <= 0) StopCharacter(true, false);
}

/// Stops the footballer shortly after the player has released the stick.
void PlayerController::LateUpdate() {
    // Starts the delay in the first frame without input. MovePlayerTo clears it again if a new
    // command is accepted in time.
    if (hadInputLastFrame && !hasInput) StopCharacterAfter(false);
    // Resets hasInput for the next frame, so InputMovePlayerTo must be called in each frame to
    // count as held input.
    hadInputLastFrame = std::exchange(hasInput, false);
}

void PlayerController::SetMovementAxis(float forward, float sideways) {
    animator->SetFloat("xAxis", forward);
    animator->SetFloat("zAxis", sideways);
}

// Divides by the sprint factor: at 1.2, a requested speed of 1 is stored as about 0.83.
void PlayerController::SetAnimationSpeed(float speed) { animator->SetFloat("speed", speed / sprintSpeedFactor); }

// ---- Movement commands ----

bool PlayerController::InputMovePlayerTo(Vec3 destination, bool allowSprint, bool isDirection, Callback onReached) {
    hasInput = true;
    return LegacyPlayerController::InputMovePlayerTo(destination, allowSprint, isDirection, std::move(onReached));
}

bool PlayerController::MovePlayerTo(Vec3 destination, bool allowSprint, bool isDirection, Callback onReached) {
    constexpr float kMinDistance = 0.1f, kStraightCosine = 0.8f, kStraightCosineWithBall = 0.9f;
    // For a direction command, destination is a direction with the opposite sign to the run, so it
    // is negated here. MoveByDirection below still gets the original value.
    const Vec3 offset = isDirection ? -Flat(destination) : Flat(destination - Position());
    // The minimum distance applies just to positions; targets closer than 0.1 are refused.
    if (blockInput || (!isDirection && glm::length(offset) < kMinDistance)) return false;

    stopDelay.reset();
    lookDirection = Normalized(offset);
    // During a turn the command counts as accepted, but it changes nothing except lookDirection.
    if (isTurning) return true;
    if (HasBall() && HandleTurnWithBall(*lookDirection)) return true;
    if (!lockedMovement) animator->SetBool("running", true);

    const BallOwner* marked = HasBall() ? nullptr : FindOpponentToMark();
    // The cosine limits allow about 37 degrees off the facing direction without the ball and about
    // 26 with it. Beyond that, sprinting stops.
    const bool isStraight =
        glm::dot(FacingDirection(), *lookDirection) >= (HasBall() ? kStraightCosineWithBall : kStraightCosine);
    if (marked || !isStraight || !allowSprint) UpdateSprint(false);
    animator->SetBool("strafe", marked && !player->IsFocusing());
    if (isDirection) {
        movement->MoveByDirection(destination, marked, std::move(onReached));
    } else {
        movement->MoveTo(destination, marked, std::move(onReached));
    }
    return isMovementActive = true;
}

bool PlayerController::Walk() {
    constexpr float kAhead = 20, kPace = 0.25f;
    if (player->IsLocked() || blockInput) return false;
    animator->SetBool("running", true);
    movement->MoveTo(Position() + FacingDirection() * kAhead, nullptr, {});
    movement->PresetMovement(kPace, kPace);
    return isMovementActive = true;
}

void PlayerController::LockOnBall(bool on) {
    // Stores the new state in every case, but goes on only when an existing lock is released while
    // the footballer is moving.
    if (!std::exchange(lockedOnBall, on) || on || !IsMoving()) return;
    turnCooldown = 0;
    wasLockedOnBall = true;
    isMovementActive = false;
}

// ---- Sprint ----

void PlayerController::Sprint(bool on) {
    if (smeroveSipky) smeroveSipky->Sprint(on);
}

void PlayerController::UpdateSprint(bool on) {
    constexpr float kDelay = 0.5f;
    const bool shouldSprint = on && CanSprint();
    if (isSprinting == shouldSprint) return;
    if (shouldSprint) {
        // The time adds up per call, so a sprint starts once requests made while moving reach 0.5
        // seconds. Stopping a sprint takes effect at once.
        if (IsMoving()) sprintRequestDuration += DeltaTime();
        if (sprintRequestDuration < kDelay) return;
    }
    sprintRequestDuration = 0;
    isSprinting = shouldSprint;
    movement->Sprint(shouldSprint);
    Sprint(shouldSprint);
}

// ---- Stopping ----

bool PlayerController::StopCharacter(bool /*stopNav*/, bool force) {
    // An unforced stop does nothing when no movement is active, whereas a forced one carries on to
    // cancel actions as well.
    if (!force && !isMovementActive) return false;
    movementPath.clear();
    isMarking = false;
    lookDirection.reset();
    sprintSpeedFactor = 1;
    UpdateSprint(false);
    SetAnimationSpeed(1);
    SetMovementAxis(1, 0);
    for (const char* gait : {"running", "strafe"}) animator->SetBool(gait, false);
    player->FinishMoving();
    isMovementActive = false;
    stopDelay.reset();
    movement->Stop();
    if (!force) return true;

    static constexpr const char* kActions[] = {"otocka 90", "otocka 135",   "otocka 180", "pass_in",
                                               "pass_out",  "shoot",        "penalta",    "throwin",
                                               "tackle",    "slide_tackle", "stagger",    "slide_fall"};
    // Only a forced stop gets here. It also clears the turn and trick flags, as the cancelled clip
    // may not reach the OnStateExit that normally does so.
    CancelAction(kActions);
    animator->SetInt("trick", 0);
    isSpecialMove = isTurning = false;
    return true;
}

void PlayerController::StopCharacterAfter(float seconds, bool force) {
    // Here force just releases the ball lock. The delayed stop that Update carries out later is
    // unforced.
    if (force) LockOnBall(false);
    if (seconds > 0) {
        stopDelay = seconds;
    } else {
        // A delay of zero or less means a forced stop right away, even if force is false.
        StopCharacter(true, true);
    }
}

}  // namespace Corvane::KeldarFootball::Player::v1
