// Part of PlayerController: turns with the ball, kicks, tackles, tricks and emotions, and how their animations affect
// the footballer's movement.

#include "game/legacy/control/PlayerController.h"
#include "game/pitch/ball/BallController.h"

namespace Corvane::KeldarFootball::Player::v1 {

// ---- Animator states that pause PlayerMovement ----

struct PlayerController::StateRule {
    // The kind settles two things: ApplyRootMotion ignores the clip's movement for StayInPlace,
    // and OnStateEnter blocks commands for both kinds except Turn.
    enum Kind {
        StayInPlace,
        MoveWithClip,
        Turn,  ///< moves with the clip, but still accepts commands
    };
    NameHash state;
    Kind kind;
    // Makes OnStateExit set the animator's "trick" number back to 0 and call StopTrick.
    bool isTrick = false;
};

// Returns a pointer into a static table, so currentStateRule can keep it after the call. States
// that are not in the table give nullptr and leave PlayerMovement running.
const PlayerController::StateRule* PlayerController::FindStateRule(NameHash state) {
    static constexpr StateRule kRules[] = {
        {HashName("pass_in"), StateRule::StayInPlace},
        {HashName("pass_out"), StateRule::StayInPlace},
        {HashName("shoot"), StateRule::StayInPlace},
        {HashName("throwin"), StateRule::StayInPlace},
        {HashName("stagger"), StateRule::StayInPlace},
        {HashName("slide_fall"), StateRule::StayInPlace},
        {HashName("penalta"), StateRule::MoveWithClip},
        {HashName("tackle"), StateRule::MoveWithClip},
        {HashName("slide_tackle"), StateRule::MoveWithClip},
        {HashName("trick_jump"), StateRule::MoveWithClip, true},
        {HashName("trick_morvelka"), StateRule::MoveWithClip, true},
        {HashName("trick_tuvenka"), StateRule::MoveWithClip, true},
        {HashName("otocka 90"), StateRule::Turn},
        {HashName("otocka 90 L"), StateRule::Turn},
        {HashName("otocka 135"), StateRule::Turn},
        {HashName("otocka 135 L"), StateRule::Turn},
        {HashName("otocka 180"), StateRule::Turn},
        {HashName("otocka 180 L"), StateRule::Turn},
    };
    const auto found = std::ranges::find(kRules, state, &StateRule::state);
    return found == std::end(kRules) ? nullptr : found;
}

/// Pauses the PlayerMovement component when an action such as a kick or a turn starts. Note that the animator calls
/// OnStateEnter for the next state before OnStateExit for the previous one.
void PlayerController::OnStateEnter(Animator&, const AnimatorStateSnapshot& state) {
    const StateRule* entered = FindStateRule(state.name);
    if (!entered) return;
    // Replaces the rule of an action that is still ending. When one action leads straight into
    // another, the late OnStateExit of the first then finds a different name and leaves the new
    // action alone.
    currentStateRule = entered;
    // A turn leaves input open, so MovePlayerTo can keep updating lookDirection while the clip
    // plays.
    blockInput = currentStateRule->kind != StateRule::Turn;
    if (blockInput) SetColliderEnabled(false);
    movement->Pause();
}

void PlayerController::OnStateExit(Animator&, const AnimatorStateSnapshot& state) {
    // Skips states without a rule, and the late exit of an action that another one has already
    // replaced.
    if (!currentStateRule || currentStateRule->state != state.name) return;
    // The rule is cleared first, but the reference stays valid because the table is static.
    const StateRule& ended = *std::exchange(currentStateRule, nullptr);
    // The collider was disabled only if input was blocked, so a turn does not touch it here.
    if (std::exchange(blockInput, false)) SetColliderEnabled(true);
    if (ended.isTrick) {
        animator->SetInt("trick", 0);
        StopTrick(true);
    }
    player->SafeUnlock();
    if (movement->Resume()) ResumeMovement();
    // Must come after ResumeMovement, which reads isTurning to decide whether to start the run in
    // the new direction.
    isTurning = false;
}

/// Resumes the movement after an action. After a turn, the footballer runs in the direction that was requested when the
/// turn started.
void PlayerController::ResumeMovement() {
    constexpr float kPace = 0.8f;
    isMovementActive = true;
    // After a kick, tackle or trick there is no stored direction to follow, so just the active
    // flag is set.
    if (!isTurning) return;
    movement->MoveByDirection(directionAfterTurn, nullptr, {});
    movement->PresetMovement(kPace, 1);
}

// Moves the footballer by the clip's own displacement during tackles, tricks, run-ups and turns.
// Outside these states the method does nothing, which leaves the position to PlayerMovement.
void PlayerController::ApplyRootMotion(Animator& sourceAnimator) {
    if (!currentStateRule || currentStateRule->kind == StateRule::StayInPlace) return;
    const Vec3 offset = Flat(sourceAnimator.DeltaPosition());
    // Rolls the ball by the distance covered in this step. It uses the right axis from before the
    // rotation is changed below.
    if (HasBall()) player->Ball()->UpdateMovementRotation(glm::length(offset), GetObject().Right());
    // The height is replaced by defaultY at each step, so vertical movement in the clip cannot add
    // up and lift or sink the footballer.
    GetObject().SetPositionAndRotation(Flat(Position() + offset) + kUp * defaultY,
                                       sourceAnimator.DeltaRotation() * GetObject().Rotation());
}

// ---- Turns with the ball ----

std::string_view ChooseTurnState(float degrees) {
    constexpr float kMinAngle = 89, kStep = 45;
    static constexpr std::string_view kTurns[] = {"otocka 90", "otocka 135", "otocka 180"};
    // For example, 100 degrees gives 11 / 45 = 0.24, index 0 and the 90 turn; 140 gives 1.13 and
    // the 135 turn; 180 gives 2.02 and the 180 turn. At 80 degrees the value is -0.2, which floor
    // takes to -1, meaning no turn. A plain cast would round it to 0 and start a turn.
    const int index = int(std::floor((std::abs(degrees) - kMinAngle) / kStep));
    return index >= 0 && index < int(std::size(kTurns)) ? kTurns[index] : std::string_view();
}

// Returning true means the command has been dealt with, either by a turn or by being dropped
// during the cooldown, and MovePlayerTo then goes no further.
bool PlayerController::HandleTurnWithBall(Vec3 direction) {
    // A running carrier ignores commands until the cooldown ends. The first command after a ball
    // lock is let through, because LockOnBall sets wasLockedOnBall.
    if (isMovementActive && turnCooldown > 0 && !wasLockedOnBall) return true;
    wasLockedOnBall = false;
    if (lockedMovement) return false;
    const float angle = FootballMath::SignedAngle(FacingDirection(), direction);
    if (ChooseTurnState(angle).empty()) {
        // A small change of direction is left to PlayerMovement, but it starts the cooldown that
        // holds back the next commands.
        turnCooldown = turnTimeout;
        return false;
    }
    // MovePlayerTo negates direction commands before calling this method. Negating again restores
    // the sign that MoveByDirection expects when ResumeMovement uses the value.
    directionAfterTurn = -direction;
    StartTurn(angle);
    return true;
}

// Expects an angle for which ChooseTurnState gives a turn, as HandleTurnWithBall checks. The flag
// isTurning stays set until OnStateExit or a forced StopCharacter clears it.
void PlayerController::StartTurn(float angle) {
    const std::string_view turn = ChooseTurnState(angle);
    const int degrees = turn == "otocka 90" ? 90 : turn == "otocka 135" ? 135 : 180;
    isTurning = true;
    UpdateSprint(false);
    animator->SetBool("mirror", angle < 0);
    // Passes the rounded angle with its original sign: -140 degrees becomes -135, with "mirror"
    // set to true.
    animator->SetFloat("angle", std::copysign(float(degrees), angle));
    animator->SetTrigger(turn);
}

// ---- Actions ----

void PlayerController::PlayAction(std::string_view trigger) {
    // Sprint changes just the smeroveSipky display; isSprinting and the speed of PlayerMovement
    // are left as they are.
    Sprint(false);
    SetAnimationSpeed(1);
    StartAction(trigger);
}

void PlayerController::PassAnim(Vec3 target, bool /*kickoff*/) {
    // The sign of the angle to the target picks the clip, and an angle of exactly 0 plays
    // "pass_in".
    PlayAction(AngleTo(target) > 0 ? "pass_out" : "pass_in");
}

void PlayerController::ThrowAnim(Vec3 target, bool /*start*/) {
    LookAt(target);
    animator->SetBool("running", false);
    PlayAction("throwin");
}

/// Starts the run-up to a corner, from the footballer's current position to the ball.
void PlayerController::CornerAnim() {
    constexpr float kFootReach = 1;
    const float runUpLength = glm::distance(Flat(BallController::Instance()->Position()), Flat(Position()));
    // The run-up ends one unit short of the ball. A ball 3 units away gives 2, and one 0.6 units
    // away gives 0 instead of a negative length. Free kicks and penalties use the same
    // calculation.
    animator->SetFloat("runUp", std::max(runUpLength - kFootReach, 0.0f));
    PlayAction("penalta");
}

bool PlayerController::SpecialMoveAnim() {
    constexpr int kTricks = 3;
    // Refuses a new trick during the cooldown or while another one is in progress, without
    // changing any state.
    if (hasTrickCooldown || isSpecialMove) return false;
    isSpecialMove = true;
    // Drops a pending delayed stop, so that Update does not carry it out during the trick.
    stopDelay.reset();
    Sprint(false);
    SetAnimationSpeed(1);
    animator->ResetTrigger("forcestop");
    animator->SetInt("trick", PickTrickNumber(1, kTricks));
    return true;
}

void PlayerController::Stagger(bool slide, Vec3 /*tackler*/) {
    // The forced stop has to come first: it cancels a list of actions that includes "slide_fall",
    // the one started on the next line.
    if (slide) StopCharacter(true, true);
    PlayAction(slide ? "slide_fall" : "stagger");
}

void PlayerController::GiveBall(bool has, bool /*inHands*/) {
    // Forgets the last commanded direction, so LookDirection falls back to where the footballer
    // faces until a new command arrives.
    if (has) lookDirection.reset();
    animator->SetBool("hasBall", has);
}

// ---- Emotions ----

void PlayerController::Cry(bool on, bool rootMotion, int /*animation*/, float /*offset*/) {
    // The ball is given up even when the call switches the emotion off, unlike in Celebrate.
    if (HasBall()) player->GiveBall(nullptr);
    // At most one of the two flags is on, and switching the emotion off clears both.
    animator->SetBool("protest", on && rootMotion);
    animator->SetBool("protest2", on && !rootMotion);
}

void PlayerController::Celebrate(bool on, bool run, float /*offset*/) {
    if (on && HasBall()) player->GiveBall(nullptr);
    animator->SetBool("celebrate_run", on && run);
    animator->SetBool("celebrate2", on && !run);
}

}  // namespace Corvane::KeldarFootball::Player::v1
