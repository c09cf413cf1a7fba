/*
 * Runs the frame loop of a footballer whose animations supply his displacement. Movement commands
 * change a smoothed speed and direction, Update passes the speed on to the animator, and
 * ApplyRootMotion turns the resulting animation step into a new position and heading. The tracked
 * animator states decide what is allowed meanwhile, such as sprinting, turning or marking, so they
 * are refreshed before the steps that query them. Input is held in a flag that LateUpdate shifts
 * into a last-frame flag, which gives the other methods one frame of grace. Stamina drains while
 * he sprints and refills after the sprint has been switched off.
 */
#include "game/legacy/control/NewPlayerController.h"

#include "engine/base/Format.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/marks/Sipka.h"

namespace Corvane::KeldarFootball::Player::v2 {

namespace {
const ComponentRegistration<NewPlayerController> kNewPlayerController;
}

void LegacyMovementSettings::Describe(Type<LegacyMovementSettings>& type) {
    type.Fields<&LegacyMovementSettings::turnSpeed, &LegacyMovementSettings::lockedTurnSpeed,
                &LegacyMovementSettings::rotSpeed, &LegacyMovementSettings::acceleration,
                &LegacyMovementSettings::accelerationWBall, &LegacyMovementSettings::decceleration,
                &LegacyMovementSettings::walkingMaxSpeed, &LegacyMovementSettings::sprintMovementMult,
                &LegacyMovementSettings::movementPenaltyWithBall, &LegacyMovementSettings::defenderMovementMult>();
}

void NewPlayerController::Describe(Engine::Type<NewPlayerController>& type) {
    type.Base<LegacyPlayerController>();
    type.Fields<&NewPlayerController::settings>();
    type.Action("PassingBall", &NewPlayerController::PassingBall);
    type.Action("ShootingDoneEvent", &NewPlayerController::ShootingDoneEvent);
    type.Action("PenaltyDoneEvent", &NewPlayerController::PenaltyDoneEvent);
    type.Action("TackleDoneEvent", &NewPlayerController::TackleDoneEvent);
    type.Action("SlideDoneEvent", &NewPlayerController::SlideDoneEvent);
    type.Action("Trick", &NewPlayerController::Trick);
    type.Action("TrickDoneEvent", &NewPlayerController::TrickDoneEvent);
    type.Action("StoppingDone", &NewPlayerController::StoppingDone);
    // These names have to match the ones bound above, so renaming an action means changing both
    // places.
    type.RequireActions({"PassingBall", "ShootingDoneEvent", "PenaltyDoneEvent", "Throw", "TackleDoneEvent",
                         "SlideDoneEvent", "Trick", "TrickDoneEvent", "StoppingDone"});
}

void NewPlayerController::OnCreate() {
    LegacyPlayerController::OnCreate();
    ResetSprintStamina();
    // Both directions start at the actual heading; otherwise, the first turn would be smoothed
    // from the default +z direction.
    desiredDirection = smoothedDirection = FacingDirection();
}

// ---- Frame update ----

void NewPlayerController::Update() {
    RechargeStamina();
    stateTracker.Update(*animator);
    StopFinishedChase();
    if (!IsPlayerControlled() && isSprinting && !isSprintAllowed) UpdateSprint(false);
    // Has to run before SlowDownWithoutInput, which reads the `isWaitingForBall` that is set here
    // and must not brake a footballer who still has a target.
    FollowTarget();
    UpdateMarking();
    SlowDownWithoutInput();
    // Walking and locked movement don't raise `topSpeed`, so stopping after them alone doesn't
    // trigger the turn in place of FinishShortRun.
    if (IsMoving() && !isWalking && !lockedMovement) topSpeed = std::max(topSpeed, speed);

    constexpr float kAfterTackle = 1, kAfterSlide = 4;
    UpdateTimers(wasSlideTackled ? kAfterSlide : kAfterTackle);
    inactivityTimer = IsMoving() ? 0 : inactivityTimer + DeltaTime();
    // StopCharacter clears `isRunning`, so the animator sees 0 at once, even while `speed` itself
    // is still fading out.
    animator->SetFloat("speed", isRunning ? speed : 0);
    animator->SetBool("defending", bool(markedOpponent));
}

void NewPlayerController::OnStateEnter(Animator&, const AnimatorStateSnapshot& state) {
    if (AnimatorStateTracker::FlagsFor(state.name) & (AnimatorStateTracker::Kick | AnimatorStateTracker::SetPiece))
        SetColliderEnabled(false);
}

// Undoes OnStateEnter for the same two flags. If the two conditions differed, the collider could
// stay disabled after a kick.
void NewPlayerController::OnStateExit(Animator&, const AnimatorStateSnapshot& state) {
    const uint16_t flags = AnimatorStateTracker::FlagsFor(state.name);
    if (flags & (AnimatorStateTracker::Kick | AnimatorStateTracker::SetPiece)) SetColliderEnabled(true);
    if (!(flags & AnimatorStateTracker::Pivot)) return;
    animator->SetFloat("angle", 0);
    animator->SetBool("waitForTurn", false);
    // The pivot has turned the body without moving `smoothedDirection`, so smoothing restarts from
    // the new heading instead of the old one.
    smoothedDirection = FacingDirection();
}

// Chooses the heading by priority: locked movement, then the marked opponent, then a turn in
// place, and otherwise the rotation of the animation. During an action, the animation overrides
// marking and turning in place, but not locked movement.
void NewPlayerController::ApplyRootMotion(Animator& sourceAnimator) {
    Quat rotation = sourceAnimator.DeltaRotation() * GetObject().Rotation();
    if (lockedMovement) {
        rotation = hasInput || hadInputLastFrame ? RotationTowards(smoothedDirection) : GetObject().Rotation();
    } else if (markedOpponent && !stateTracker.IsPerformingAction()) {
        rotation = RotationTowards(markedOpponent->Position() - Position());
    } else if (turnInPlaceDirection && !stateTracker.IsPerformingAction()) {
        rotation = RotationTowards(*turnInPlaceDirection);
        if (AngleBetween(rotation * kForward, *turnInPlaceDirection) < 1) turnInPlaceDirection.reset();
    }
    // Drops the small shifts of the idle animation, which would otherwise make a standing
    // footballer drift.
    const Vec3 offset = stateTracker.IsFullyIdle() && !IsMoving() ? kZero : Flat(sourceAnimator.DeltaPosition());
    const float distance = glm::length(offset);
    if (HasBall() && !player->BallInHands()) player->Ball()->UpdateMovementRotation(distance, GetObject().Right());
    GetObject().SetPositionAndRotation(Flat(Position() + offset) + kUp * defaultY, rotation);
    // A frame without elapsed time is skipped, as it would divide by zero.
    if (DeltaTime() > 0) speedHistory.Add(distance / DeltaTime());
}

/// The footballer's rotation after turning towards `direction` for one frame, limited by his maximum turn rate.
Quat NewPlayerController::RotationTowards(Vec3 direction) const {
    constexpr float kTurnRate = 540;  // in degrees per second
    if (Flat(direction) == kZero) return GetObject().Rotation();
    const float yaw = GetObject().Heading(), maxTurn = kTurnRate * DeltaTime();
    // In a frame of 0.02 seconds, he turns by at most 10.8 degrees: a difference of -90 gives
    // -10.8, while a difference of 5 is closed completely.
    return YawRotation(yaw + std::clamp(DeltaAngle(yaw, Yaw(direction)), -maxTurn, maxTurn));
}

// ---- Marking ----

/// Makes the footballer controlled by the player mark an opponent who approaches with the ball. While marking, he keeps
/// facing the opponent and can move in any direction.
void NewPlayerController::UpdateMarking() {
    markedOpponent = IsPlayerControlled() && !HasBall() ? FindOpponentToMark() : nullptr;
    if (!markedOpponent) return;
    animator->SetFloat("x", glm::dot(GetObject().Right(), desiredDirection));
    animator->SetFloat("y", glm::dot(GetObject().Forward(), desiredDirection));
}

// ---- Stamina ----

namespace {
constexpr float kMaxStamina = 4;  // in seconds of sprinting
}

// Refilling from 0 to 4 takes 10 seconds. Reaching the maximum cuts off any excess and ends the
// recharging, until Sprint(false) allows it again.
void NewPlayerController::RechargeStamina() {
    constexpr float kRecharge = 0.4f;  // per second
    if (!canRecharge) return;
    stamina += kRecharge * DeltaTime();
    if (stamina >= kMaxStamina) ResetSprintStamina();
    UpdateStaminaDisplay();
}

void NewPlayerController::ResetSprintStamina() {
    stamina = kMaxStamina;
    canRecharge = false;
}

void NewPlayerController::UpdateStaminaDisplay() {
    if (!smeroveSipky) return;
    smeroveSipky->StaminaIndication(stamina / kMaxStamina);
    // Empty stamina doesn't end the sprint state. It only switches off this display and the sprint
    // factor in SpeedLimit.
    smeroveSipky->Sprint(isSprinting && stamina > 0);
}

bool NewPlayerController::CanSprint() const {
    return !blockInput && stateTracker.IsInAnyOf(AnimatorStateTracker::Idle | AnimatorStateTracker::Locomotion);
}

void NewPlayerController::Sprint(bool on) {
    isSprinting = on;
    canRecharge = !on;
    UpdateStaminaDisplay();
}

// Has to be called repeatedly while a sprint is wanted: the calls first add up to the delay, then
// drain the stamina. One call with `on` = false, or while he can't sprint, discards the time
// collected so far.
void NewPlayerController::UpdateSprint(bool on) {
    constexpr float kPlayerDelay = 0.5f, kAIDelay = 0.25f;
    if (!on || !CanSprint()) {
        sprintRequestDuration = 0;
        if (isSprinting) Sprint(false);
    } else if (isSprinting) {
        // Drains one unit per second, and only while he moves, so full stamina lasts for 4 seconds
        // of running.
        if (IsMoving()) stamina = std::max(0.0f, stamina - DeltaTime());
        UpdateStaminaDisplay();
    } else {
        sprintRequestDuration += GetWorld().clock.RealDeltaTime();
        if (sprintRequestDuration < (IsPlayerControlled() ? kPlayerDelay : kAIDelay)) return;
        sprintRequestDuration = 0;
        Sprint(true);
    }
}

std::string NewPlayerController::DebugText() const {
    const auto yesNo = [this](int flags) { return stateTracker.IsInOrEnteringAnyOf(flags) ? "YES" : "no"; };
    return Format(
        "Speed {0:0.00}\nAngle {1:0.00}\nTurnDot {2:0.00}\nStamina {3:0.00}\nKick {4}\nTrick {5}\nPivot {6}\nTackling "
        "{7}",
        animator->GetFloat("speed"), animator->GetFloat("angle"), turnAlignment, stamina,
        yesNo(AnimatorStateTracker::Kick), yesNo(AnimatorStateTracker::Trick), yesNo(AnimatorStateTracker::Pivot),
        yesNo(AnimatorStateTracker::Tackle | AnimatorStateTracker::Slide));
}

}  // namespace Corvane::KeldarFootball::Player::v2
