#pragma once

#include "game/legacy/control/LegacyPlayerController.h"
#include "game/legacy/pitch/PlayerMovement.h"

namespace Corvane::KeldarFootball::Player::v1 {

/// The animator state for a turn with the ball, or an empty string if the angle is too small for a turn.
std::string_view ChooseTurnState(float degrees);

/// Controls a legacy footballer (version 1). PlayerMovement moves him, except during turns with the ball, tackles and
/// tricks, when the root motion of the animation does.
class PlayerController : public LegacyPlayerController, public IMovementParent {
public:
    static void Describe(Engine::Type<PlayerController>& type);

    float movementPenaltyWithBall = 0.8f;
    float stopCharacterAfterRelease = 0.5f;  ///< seconds between releasing the stick and stopping
    float turnTimeout = 0.5f;                ///< seconds until a running ball carrier accepts a new direction

    // ---- Frame update ----

    void OnCreate() override;
    void Update() override;
    void LateUpdate() override;
    void OnStateEnter(Animator&, const AnimatorStateSnapshot& state) override;
    void OnStateExit(Animator&, const AnimatorStateSnapshot& state) override;
    void ApplyRootMotion(Animator& sourceAnimator) override;

    // ---- State and abilities ----

    bool CanPass() const override { return !isTurning && LegacyPlayerController::CanPass(); }
    bool CanShoot() const override { return !isTurning && LegacyPlayerController::CanShoot(); }
    bool CanBeTackled() const override { return !isTurning && LegacyPlayerController::CanBeTackled(); }
    bool CanSprint() const override { return !isTurning && !blockInput; }
    bool IsMoving() const override { return movement->IsMoving(); }
    float Speed() const override { return movement->Speed(); }
    float RealAvgSpeed() const override { return movement->Speed(); }
    Vec3 LookDirection() const override { return lookDirection.value_or(GetObject().Forward()); }

    float SpeedMod() const override { return HasBall() ? movementPenaltyWithBall : 1; }
    void SetMovementAxis(float forward, float sideways) override;
    void SetAnimationSpeed(float speed) override;

    // ---- Movement ----

    bool InputMovePlayerTo(Vec3 destination, bool allowSprint, bool isDirection, Callback onReached) override;
    bool MovePlayerTo(Vec3 destination, bool allowSprint, bool isDirection, Callback onReached) override;
    bool Walk() override;
    void Sprint(bool on) override;
    void UpdateSprint(bool on) override;
    using LegacyPlayerController::StopCharacter;
    bool StopCharacter(bool stopNav, bool force) override;
    void StopCharacterAfter(bool force) override { StopCharacterAfter(stopCharacterAfterRelease, force); }
    void StopCharacterAfter(float seconds, bool force) override;
    void LockOnBall(bool on) override;

    // ---- Actions ----

    void PassAnim(Vec3 target, bool kickoff) override;
    void ShootAnim(Vec3, float) override { PlayAction("shoot"); }
    void ThrowAnim(Vec3 target, bool start) override;
    void CornerAnim() override;
    void FreekickAnim() override { CornerAnim(); }
    void PenaltyAnim() override { CornerAnim(); }
    void TackleAnim(bool slide, int) override { PlayAction(slide ? "slide_tackle" : "tackle"); }
    /// Returns nullptr, because the recorded tackle belongs to a different animation clip.
    const ProceduralAnimation* GetTackleAnimation() const override { return nullptr; }
    bool SpecialMoveAnim() override;
    void Stagger(bool slide, Vec3 tackler) override;
    void Cry(bool on, bool rootMotion, int animation, float offset) override;
    void Celebrate(bool on, bool run, float offset) override;
    void CelebrateRun(Vec3 target) override { MovePlayerOnPath(std::span(&target, 1), false, false, {}); }
    void Stretch(bool on) override { animator->SetBool("rozcvicka", on); }
    void GiveBall(bool has, bool inHands) override;

private:
    struct StateRule;
    static const StateRule* FindStateRule(NameHash state);
    void ResumeMovement();

    /// Handles a movement command while the footballer has the ball. Plays an animation for a sharp turn, and ignores
    /// the command during `turnCooldown`. Returns false if the caller must carry out the command.
    bool HandleTurnWithBall(Vec3 direction);
    void StartTurn(float angle);
    void PlayAction(std::string_view trigger);

    Ref<PlayerMovement> movement;
    bool hasInput = false, hadInputLastFrame = false;
    bool isMovementActive = false;   // a movement is in progress
    bool isTurning = false;          // playing a turn animation
    Vec3 directionAfterTurn{0};      // the direction requested when the turn started
    float turnCooldown = 0;          // seconds until the footballer accepts a new direction
    std::optional<float> stopDelay;  // in seconds
    std::optional<Vec3> lookDirection;
    bool wasLockedOnBall = false;
    float sprintRequestDuration = 0;
    float sprintSpeedFactor = 1;  // increases while sprinting

    const StateRule* currentStateRule = nullptr;  // the rule for the current action
};

}  // namespace Corvane::KeldarFootball::Player::v1
