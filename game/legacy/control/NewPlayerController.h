#pragma once

#include "game/legacy/control/AnimatorStateTracker.h"
#include "game/legacy/control/LegacyPlayerController.h"
#include "game/legacy/control/SpeedHistory.h"

namespace Corvane::KeldarFootball::Player::v2 {

/// The settings for how a legacy footballer (version 2) runs and turns. Speeds are 0 for standing, 1 for running and 2
/// for sprinting. Accelerations are smoothing times in seconds; see Smoothing.h.
struct LegacyMovementSettings {
    static void Describe(Type<LegacyMovementSettings>& type);

    float turnSpeed = 8, lockedTurnSpeed = 1;  ///< how fast the running direction follows the desired direction
    float rotSpeed = 4;                        ///< how fast the body follows the running direction
    float acceleration = 0.15f, accelerationWBall = 0.25f, decceleration = 0.25f;
    float walkingMaxSpeed = 0.15f;
    float sprintMovementMult = 2;
    float movementPenaltyWithBall = 1;
    float defenderMovementMult = 1.1f;  ///< for defenders while their team doesn't have the ball
};

/// Controls a legacy footballer (version 2), who is moved by the root motion of his animations. He turns in an arc
/// while running. With the ball, he can also turn around in a single step.
///
///     NewPlayerController.cpp   lifecycle and frame update
///     NewPlayerLocomotion.cpp   running, turning and stopping
///     NewPlayerActions.cpp      kicks, tackles, tricks and emotions
class NewPlayerController : public LegacyPlayerController {
public:
    static void Describe(Engine::Type<NewPlayerController>& type);

    LegacyMovementSettings settings;

    // ---- Frame update ----

    void OnCreate() override;
    void Update() override;
    void LateUpdate() override { hadInputLastFrame = std::exchange(hasInput, false); }
    void OnStateEnter(Animator&, const AnimatorStateSnapshot& state) override;
    void OnStateExit(Animator&, const AnimatorStateSnapshot& state) override;
    void ApplyRootMotion(Animator& sourceAnimator) override;

    // ---- State and abilities ----

    bool CanTackle() const override { return LegacyPlayerController::CanTackle() && CanUpdateMovement(); }
    bool CanSprint() const override;
    bool CanUpdateMovement() const override { return !stateTracker.IsPerformingAction(); }
    bool IsWalking() const override { return isWalking; }
    bool IsMoving() const override { return speed > kMinMovingSpeed; }
    bool IsInactive() const override { return inactivityTimer > 2; }
    bool IsIdleFull() const override { return stateTracker.IsFullyIdle(); }
    bool IsSlideFull() const override { return stateTracker.IsInOrEnteringAnyOf(AnimatorStateTracker::Slide); }
    float Speed() const override { return speed; }
    float RealAvgSpeed() const override { return speedHistory.AverageSpeed(); }
    float Stamina() const { return stamina; }
    /// The values that determine the footballer's movement, one per line, for debugging.
    std::string DebugText() const;

    // ---- Movement ----

    bool InputMovePlayerTo(Vec3 destination, bool allowSprint, bool isDirection, Callback onReached) override;
    bool MovePlayerTo(Vec3 destination, bool allowSprint, bool isDirection, Callback onReached) override;
    bool Walk() override;
    void Sprint(bool on) override;
    void UpdateSprint(bool on) override;
    void ResetSprintStamina() override;
    void SetLockedTurnSpeed(float newSpeed) override { settings.lockedTurnSpeed = std::clamp(newSpeed, 0.0f, 10.0f); }
    void SetGlobalSpeedMod(float factor) override { globalSpeedMod = Clamp01(factor); }
    void SetAnimSpeed(float newSpeed) override;
    using LegacyPlayerController::StopCharacter;
    bool StopCharacter(bool stopNav, bool force) override;
    void StopCharacterAfter(bool force) override { StopCharacter(true, force); }
    void StopCharacterAfter(float /*seconds*/, bool force) override { StopCharacter(true, force); }
    Vec3 LookDirection() const override;
    void LockOnBall(bool on) override;
    void SetIsPlayerControlled(bool controlled) override;

    // ---- Actions ----

    void PassAnim(Vec3 target, bool kickoff) override;
    void ShootAnim(Vec3 target, float power) override;
    void ThrowAnim(Vec3 target, bool start) override;
    void FreekickAnim() override;
    void CornerAnim() override { FreekickAnim(); }
    void PenaltyAnim() override { FreekickAnim(); }
    void TackleAnim(bool slide, int gkMode) override;
    bool SpecialMoveAnim() override;
    void Stagger(bool slide, Vec3 tackler) override;
    void Cry(bool on, bool rootMotion, int animation, float offset) override;
    void Celebrate(bool on, bool run, float offset) override;
    void CelebrateRun(Vec3 target) override;
    void Stretch(bool on) override;
    void BlockGoalAnimations(bool block) override { animator->SetBool("blockGoalAnimations", block); }
    void GiveBall(bool has, bool inHands) override;
    float TackleAnimSpeedMod() const override { return animator->GetFloat("animationSpeed"); }

    // ---- Animation events ----

    void PassingBall() { player->FinishPassing(); }
    void ShootingDoneEvent() { player->FinishShooting(); }
    void PenaltyDoneEvent() { player->FinishShooting(); }
    void TackleDoneEvent(int index) { player->FinishTackling(false, index, false); }
    void SlideDoneEvent(int index) { player->FinishTackling(true, index, false); }
    void Trick();
    void TrickDoneEvent();
    void StoppingDone() { speed = 0; }

private:
    static constexpr float kMinMovingSpeed = 0.01f;  ///< lower speeds count as standing

    // Movement.
    void TargetReached();
    void FollowTarget();
    void SetDesiredDirection(Vec3 direction, bool allowSprint);
    float SpeedLimit() const;
    void Accelerate();
    void UpdateTurning();
    void RotatePlayer(float angle);
    Quat RotationTowards(Vec3 direction) const;
    void SlowDownWithoutInput();
    void FinishShortRun();

    void RechargeStamina();
    void UpdateStaminaDisplay();
    void UpdateMarking();

    void StartCelebration(bool run);
    Routine CelebrateAfterSlide();

    AnimatorStateTracker stateTracker;

    bool hasInput = false, hadInputLastFrame = false;
    bool hasTarget = false;
    bool hasReachedTarget = false;  // the footballer has reached `moveTarget`
    Vec3 moveTarget{0};
    Callback movementCallback;
    bool isSprintAllowed = false;
    bool isRunning = false, isWalking = false;
    bool wasLockedOnBall = false;
    bool isWaitingForBall = false;  // the footballer is waiting at the point where the ball will land

    Vec3 desiredDirection{0, 0, 1};   // desired running direction
    Vec3 smoothedDirection{0, 0, 1};  // smoothed `desiredDirection`
    float turnAlignment = 1;          // 1 once `smoothedDirection` has reached `desiredDirection`
    std::optional<Vec3> turnInPlaceDirection;
    LocomotionParams locomotionParams;
    float speed = 0, speedVelocity = 0;
    float topSpeed = 0;  // highest speed during the current run
    float globalSpeedMod = 1;
    SpeedHistory speedHistory;
    float inactivityTimer = 0;

    Ref<const BallOwner> markedOpponent;  // the opponent that the footballer is facing

    float stamina = 0, sprintRequestDuration = 0;  // in seconds
    bool canRecharge = false;

    bool wasSlideTackled = false;
    bool isWaitingToCelebrate = false;  // waiting for a slide to end
};

/// The number of the kick animation for a shot at `angle` degrees from straight ahead (positive = right).
int KickAnimationNumber(float angle);

}  // namespace Corvane::KeldarFootball::Player::v2
