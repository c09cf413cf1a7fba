#pragma once

#include "engine/draw/people/FootPlacement.h"
#include "game/control/footballer/MovementOrders.h"
#include "game/control/footballer/PlayerAnimationState.h"
#include "game/control/footballer/PlayerMovementSettings.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball::Player::v3 {

/// Makes a footballer run, turn and stop by setting animator parameters. The root motion of the animations then moves
/// the body.
///
/// Runner.cpp implements speed and stopping, RunnerTurning.cpp turning and root motion, RunnerSprint.cpp sprints, and
/// RunnerPoses.cpp the poses while standing and running.
class Runner : public AbstractController, public RootMotionHandler, protected MovementOrders {
public:
    static void Describe(Engine::Type<Runner>& type);

    PlayerMovementSettings settings;

    void OnCreate() override;
    void OnStart() override;
    void ApplyRootMotion(Animator&) override;

    /// The animator state as of the start of this frame.
    const PlayerAnimationState& CurrentAnimationState() const { return animationState; }
    bool IsIdleFull() const override { return animationState.IsIdleFull(); }
    bool IsMoving() const override { return speed > kMinMovingSpeed; }
    bool IsWalking() const override { return isWalking; }
    bool Walk() override;
    bool LockedMovement() const override { return lockedMovement; }
    void LockMovement(bool locked) override { lockedMovement = locked; }

    // ---- Speeds ----

    float DefaultY() const override { return settings.defaultY; }
    float Speed() const override { return speed; }
    float RealAvgSpeed() const override { return avgSpeed; }
    float MaxSpeed(bool sprint, bool hasBall) const override;
    float BaseRunSpeed() const override { return settings.baseRunSpeed; }
    void SetGlobalLocomotionSpeedMod(float mod) override;

    // ---- Sprints ----

    bool CanSprint() const override;
    bool IsSprinting() const override { return isSprinting; }
    void Sprint(bool shouldSprint) override { isSprinting = shouldSprint; }
    void UpdateSprint(bool shouldSprint) override;
    void ResetSprintStamina() override { stamina = settings.maxStamina; }
    float Stamina() const { return stamina; }
    void SetArrows(Sipka* arrow) override;

    // ---- Turning ----

    Vec3 LookDirection() const override;
    void LookAt(Vec3 target) override;
    void TurnGraduallyTowards(Vec3 target) override;
    void SetRotation(float yaw) override;
    void SetLockedTurnSpeed(float newSpeed) override { settings.lockedTurnSpeed = std::clamp(newSpeed, 0.0f, 10.0f); }
    void JoggingTickStart();
    void JoggingTickEnd();

protected:
    static constexpr float kMinMovingSpeed = 0.01f;  ///< below this speed, a footballer counts as standing

    // ---- Overridden by goalkeepers ----

    virtual void UpdateAnimSpeeds(bool hasBall);
    virtual void UpdatePoses(bool hasBall);
    /// Updates the strafing direction of a goalkeeper who is guarding his goal. Called when he runs without the ball.
    virtual void StrafeToGuard() {}
    /// Override to replace the default root motion. Returns true if the override has moved the footballer.
    virtual bool ApplyCustomRootMotion(Animator&) { return false; }
    virtual bool IsFacingPenalty() const { return false; }

    // ---- Called every frame, in this order; Run is called by each order to run ----

    void BeginFrame();
    /// Runs in a direction for one frame.
    void Run(Vec3 direction);
    void UpdateMovement();

    // ---- Other orders ----

    /// Resumes running at full speed after an action such as a tackle.
    void ResumeRunning();
    /// Switches from sidestepping to running, unless the footballer needs a sharp turn first.
    void StopSidestepping();
    /// Cancels the run to the current target. The footballer stops without a final turn.
    void ClearTarget();
    /// Ends the current run, walk or sprint. Doesn't affect movement by stick input or during a chase.
    void EndRun();
    void Halt();
    /// Ends the current gesture immediately, without blending it out.
    void EndGesture() { gestureTime = gestureWeight = 0; }
    void SmoothStrafe(Vec2 direction, float smoothing);

    /// The component that places his feet for display, or nullptr. It is added when he gets his kit.
    FootPlacement* GetFootPlacement();
    bool IsGoalkeeper() const { return Type() == FieldObjectType::Goalkeeper; }
    bool HasBall() const { return player->HasBall(); }
    bool HasBallAtFeet() const { return player->HasBall() && !player->BallInHands(); }
    bool IsPlayerControlled() const { return player->IsPlayerControlled(); }
    Vec3 Position() const { return GetObject().Position(); }
    /// True if the footballer faces a point, an opponent or the ball instead of his running direction.
    bool IsFacingPoint() const { return IsSidestepping() || player->IsFocusing(); }
    /// True if the footballer faces his running direction and no turn is pending.
    bool IsFacingRunDirection() const;
    /// True if the footballer is sprinting and has stamina left. Without stamina, he runs at normal speed, although
    /// IsSprinting() stays true.
    bool HasSprintSpeed() const { return isSprinting && stamina > 0; }

    Ref<Animator> animator;
    Ref<SoccerPlayer> player;
    PlayerAnimationState animationState;
    Vec3 desiredDir{0, 0, 1};   // the requested running direction, or the direction to the point he faces
    Vec3 smoothedDir{0, 0, 1};  // the running direction, smoothed
    float desiredDirDot = 0;    // 1 if the footballer faces desiredDir, -1 if he faces away from it
    Vec2 strafeDirection{0};    // strafing direction: x to the footballer's right, y forward

private:
    void UpdateAnimatorParameters();
    float Readiness() const;
    float PersonalFraction() const;
    void UpdateStridePhase(bool hasBall);
    void UpdateGesture(bool hasBall, bool isAlert);
    float LocomotionFactor(bool hasBall) const;
    void UpdateSpeedHistory(float groundSpeed);

    // Continuing a run, or stopping.
    bool ShouldKeepRunning() const;
    void KeepRunning();
    void SlowDown();
    void Brake();
    void StandStill();
    void FinishShortRun();

    // Desired direction and speed.
    void FaceDirection(Vec3 direction);
    void FaceFocusTarget(Vec3 direction);
    void FaceTargetPoint(Vec3 direction);
    /// How fast smoothedDir approaches desiredDir, or nullopt if smoothedDir should be set to the facing direction
    /// instead.
    std::optional<float> TurnRate() const;
    Vec3 FocusPosition() const;
    float SpeedCap() const;
    void Accelerate();
    void ChooseGait();

    // Turning.
    bool IsInPivot() const;
    bool HasTurned() const { return turnDot > 0.95f; }
    bool IsDirectionSettled() const;
    /// True if no sharp turn is needed.
    bool IsStraightAhead() const { return std::abs(locomotionParams.angle) < 44; }
    bool TurnWithoutBall();
    void TurnWithBall();
    void StartFromStanding(bool isDirectionKnown);
    void PrepareTurn(bool hasBall);
    void UpdateTurnSpeed(float angle, bool hasBall);
    void CancelTurn();
    bool IsInFrontOfOwnGoal(Vec3 position) const;
    Vec3 ClampToBounds(Vec3 position) const;
    bool IsAtBounds() const;
    Vec3 NextPosition(const Animator& sourceAnimator);
    Quat NextRotation(const Animator& sourceAnimator, Vec3 position);
    Quat AdvanceTurn(Quat rotation);
    Quat TurnOnTheSpot();
    Quat RotateTowards(Vec3 direction, float degreesPerSecond) const;
    float TurnSpeedFactor() const;

    // Stamina.
    void RechargeStamina();
    void UpdateStaminaIndicator();

    Ref<FootPlacement> footPlacement;  // cached by GetFootPlacement()

    // Turning.
    LocomotionParams locomotionParams;
    bool lockedMovement = false;
    Quat targetRotation{1, 0, 0, 0};
    std::optional<Vec3> turnDirection;  // target direction of a turn in place
    /// How the current turn with the ball started: at a step while running, or from a standstill.
    enum { None, AtStep, FromStand } turnType = None;
    bool shouldTurnAtNextStep = false;
    float turnSpeed = 0;                      // degrees per frame while turning with the ball
    float turnDot = 1, turnDotLastFrame = 1;  // 1 once smoothedDir has reached desiredDir

    // Speed.
    float speed = 0;
    float speedVelocity = 0;
    Vec2 strafeVelocity{0};
    float topSpeed = 0;  // highest speed since the footballer started running
    bool isStopping = false;
    float stridePhase = 0;  // how far his displayed steps are ahead of the animation, in loops
    static constexpr size_t kSpeedHistoryLength = 6;
    std::array<float, kSpeedHistoryLength> speedHistory{};
    size_t speedHistoryCount = 0, speedHistoryNext = 0;
    float avgSpeed = 0;

    // Gestures.
    std::optional<size_t> gesture;  // the current or last one; nullopt before the first one
    float gestureWeight = 0;        // how far the body has moved into it, 0 to 1
    float gestureTime = 0;          // remaining time in seconds; negative after the end

    // Stamina.
    float stamina = 0;
    bool isSprinting = false;
    float sprintRequestTime = 0;  // how long a sprint has been requested, in seconds
};

}  // namespace Corvane::KeldarFootball::Player::v3
