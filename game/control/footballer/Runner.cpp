#include "game/control/footballer/Runner.h"

#include "engine/base/Log.h"
#include "game/control/footballer/Smoothing.h"
#include "game/foundation/basics/Core.h"
#include "game/pitch/contracts/GameBase.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::Player::v3 {

namespace {

/// Rotates the direction `from` towards `to` by a fraction of the angle between them.
Vec3 TurnTowards(Vec3 from, Vec3 to, float fraction) {
    return to == kZero ? from : DirectionFromYaw(LerpAngle(Yaw(from), Yaw(to), fraction));
}

}  // namespace

void Runner::Describe(Engine::Type<Runner>& type) {
    type.Base<AbstractController>();
    type.Fields<&Runner::settings>();
    type.Action("JoggingTickStart", &Runner::JoggingTickStart);
    type.Action("JoggingTickEnd", &Runner::JoggingTickEnd);
}

void Runner::OnCreate() {
    animator = GetObject().Get<Animator>();
    player = GetObject().Get<SoccerPlayer>();
    if (!animator || !player) Fail("a footballer's controller needs an Animator and a SoccerPlayer on the same object");
    animationState.Update(*animator);
    stamina = settings.maxStamina;
}

void Runner::OnStart() {
    desiredDir = smoothedDir = Normalized(Flat(GetObject().Forward()));
    targetRotation = GetObject().Rotation();
}

// ---- Frame update ----

void Runner::BeginFrame() {
    animationState.Update(*animator);
    RechargeStamina();
}

void Runner::Run(Vec3 direction) {
    turnDirection.reset();
    shouldTurnAtNextStep = false;
    locomotionParams = {.direction = 0};
    if (player->IsFocusing()) {
        FaceFocusTarget(direction);
    } else if (IsSidestepping()) {
        FaceTargetPoint(direction);
    } else {
        FaceDirection(direction);
    }
    if (!HasBall()) StrafeToGuard();
    DestinationToWorldSpace(Normalized(Flat(GetObject().Forward())), direction, locomotionParams, IsInPivot());
    Accelerate();

    bool isDirectionKnown = true;
    if (HasBallAtFeet()) {
        TurnWithBall();
    } else {
        isDirectionKnown = TurnWithoutBall();
    }
    if (animationState.IsStandingFull()) StartFromStanding(isDirectionKnown);
    ChooseGait();
    animator->SetFloat("angleCheck", locomotionParams.angleCheck);
}

void Runner::UpdateMovement() {
    ShouldKeepRunning() ? KeepRunning() : SlowDown();
    const bool hasBall = HasBall();
    // The feet of a footballer with the ball have to stay at the ball.
    if (FootPlacement* feet = GetFootPlacement()) feet->canSidestep = !hasBall && !MatchRules::IsStopped();
    UpdateAnimSpeeds(hasBall);
    UpdatePoses(hasBall);
    UpdateAnimatorParameters();
    UpdateStaminaIndicator();
}

FootPlacement* Runner::GetFootPlacement() {
    if (!footPlacement) footPlacement = GetObject().Get<FootPlacement>();
    return footPlacement;
}

void Runner::UpdateAnimatorParameters() {
    animator->SetBool("locked", player->IsLocked());
    animator->SetBool("sprint", HasSprintSpeed());
    animator->SetBool("stroll", target && target->speedFactor);
    animator->SetBool("steered", IsControlledByStick());
    animator->SetFloat("speed", speed * TurnSpeedFactor());
    animator->SetFloat("x", strafeDirection.x);
    animator->SetFloat("y", strafeDirection.y);
    animator->SetBool("hasBall", HasBall());
}

// ---- Animation playback speeds ----

float Runner::LocomotionFactor(bool hasBall) const {
    return Core::BaseLocomotionSpeed * settings.globalSpeedMod * settings.globalLocomotionSpeedMod *
           (hasBall ? 1 : settings.animMultWithoutBall) * GameBase::Settings().baseSpeed;
}

void Runner::UpdateAnimSpeeds(bool hasBall) {
    const float locomotionSpeed = LocomotionFactor(hasBall), actionSpeed = settings.globalSpeedMod;
    animator->SetFloat("moveSpeed", locomotionSpeed * settings.moveSpeedMod);
    animator->SetFloat("turnSpeed", locomotionSpeed * settings.turnSpeedMod);
    animator->SetFloat("accSpeed", locomotionSpeed * settings.accSpeedMod);
    animator->SetFloat("decSpeed", locomotionSpeed * settings.decSpeedMod);
    animator->SetFloat("trickSpeed", actionSpeed * settings.trickSpeedMod);
    animator->SetFloat("passSpeed", actionSpeed * settings.passSpeedMod);
    animator->SetFloat("shotSpeed", actionSpeed * settings.shotSpeedMod);
    animator->SetFloat("tackleSpeed", actionSpeed * settings.tackleSpeedMod);
    animator->SetFloat("fallSpeed", actionSpeed * settings.fallSpeedMod);
}

float Runner::MaxSpeed(bool sprint, bool hasBall) const {
    return (sprint ? settings.baseSprintSpeed : settings.baseRunSpeed) * settings.moveSpeedMod *
           LocomotionFactor(hasBall);
}

void Runner::SetGlobalLocomotionSpeedMod(float mod) { settings.globalLocomotionSpeedMod = std::clamp(mod, 0.1f, 3.0f); }

void Runner::UpdateSpeedHistory(float groundSpeed) {
    speedHistory[speedHistoryNext] = groundSpeed;
    speedHistoryNext = (speedHistoryNext + 1) % kSpeedHistoryLength;
    speedHistoryCount = std::min(speedHistoryCount + 1, kSpeedHistoryLength);
    float sum = 0;
    for (size_t i = 0; i < speedHistoryCount; ++i) sum += speedHistory[i];
    avgSpeed = sum / float(speedHistoryCount);
}

// ---- Desired direction ----

Vec3 Runner::FocusPosition() const {
    const FieldObject* target = player->FocusTarget();
    if (!target) return kZero;
    const auto* opponent = dynamic_cast<const SoccerPlayer*>(target);
    return opponent ? player->TacklePoint(*opponent) : target->Position();
}

/// Makes the footballer run in `direction` while facing his focus target, which is an opponent or the ball.
void Runner::FaceFocusTarget(Vec3 direction) {
    desiredDir = Normalized(Flat(FocusPosition() - Position()));
    smoothedDir = TurnTowards(smoothedDir, direction, DeltaTime() * settings.strafeAcceleration);
    desiredDirDot = turnDot = 1;
    strafeDirection = {0, 1};
}

/// Makes the footballer sidestep in `direction` while facing the point given by his movement order.
void Runner::FaceTargetPoint(Vec3 direction) {
    constexpr float kSmoothing = 2;
    desiredDir = Normalized(Flat(*target->facingPoint - Position()));
    smoothedDir = Normalized(direction);
    desiredDirDot = turnDot = 1;
    const Object& object = GetObject();
    SmoothStrafe({glm::dot(object.Right(), smoothedDir), glm::dot(object.Forward(), smoothedDir)}, kSmoothing);
}

void Runner::FaceDirection(Vec3 direction) {
    const Vec3 forward = Normalized(Flat(GetObject().Forward()));
    desiredDir = Normalized(direction);
    desiredDirDot = glm::dot(forward, desiredDir);
    const std::optional<float> rate = TurnRate();
    smoothedDir = rate ? TurnTowards(smoothedDir, desiredDir, DeltaTime() * *rate) : forward;
    turnDot = glm::dot(smoothedDir, desiredDir);
}

void Runner::SmoothStrafe(Vec2 direction, float smoothing) {
    for (int i = 0; i < 2; ++i)
        strafeDirection[i] =
            SmoothDamp(strafeDirection[i], direction[i], strafeVelocity[i], 0.1f * smoothing, DeltaTime());
}

std::optional<float> Runner::TurnRate() const {
    constexpr float kInstant = std::numeric_limits<float>::max();
    const bool isStarting = !HasBall() && animationState.IsInPivotNoBallsFull();
    const bool isFree = animationState.IsInSteadyLocomotion() || animationState.IsStandingFull() || isStarting;
    if (!IsPlayerControlled()) return HasBall() ? kInstant : settings.turnDelay;
    if (IsFacingPenalty()) return kInstant;
    if (lockedMovement && !(HasBall() && isFree)) return settings.lockedTurnSpeed;
    const bool isLeavingSlide = !HasBall() && (animationState.IsSlide() || animationState.IsSlideNoBallTransitionOut());
    return isFree || isLeavingSlide ? std::optional(settings.userControlledTurnDelay) : std::nullopt;
}

// ---- Speed ----

float Runner::SpeedCap() const {
    return settings.sprintMovementMult > 0 && HasSprintSpeed() ? settings.sprintMovementMult : 1;
}

void Runner::Accelerate() {
    const float cap = SpeedCap();
    const std::optional<float> factor = target ? target->speedFactor : std::nullopt;
    if (speed >= cap && !factor) return;
    const float time = IsFacingPenalty() ? settings.accelerationPenaltyMode
                       : IsPlayerControlled() && animationState.IsStandingFull()
                           ? settings.userControlledStartAcceleration
                       : HasBall() ? settings.accelerationWBall
                                   : settings.acceleration;
    const float targetSpeed = factor.value_or(isWalking ? settings.walkingMaxSpeed : cap);
    speed = SmoothDamp(speed, locomotionParams.speed * targetSpeed, speedVelocity, time, DeltaTime());
    if (speed > cap - kMinMovingSpeed) speed = cap;
}

/// Chooses between running and sidestepping. Footballers sidestep while they face an opponent or a given point, and
/// goalkeepers also while they guard their goal.
void Runner::ChooseGait() {
    const FieldObject* focus = player->FocusTarget();
    const Stadium* stadium = Stadium::Instance();
    const Team* team = player->ParentTeam();
    const bool isGuarding =
        IsGoalkeeper() && !HasBall() && (!stadium || !team || stadium->IsInPenaltyArea(Position(), team->fieldSide));
    const bool isChasingBall = focus && focus->Type() == FieldObjectType::Ball;
    const bool isSidestepping = isGuarding || ((focus || IsSidestepping()) && !isChasingBall);
    if (isSidestepping) {
        animator->SetBool("dribble", false);
    } else if (isChasingBall || (IsControlledByStick() && animationState.IsInDefending())) {
        animator->SetBool("dribble", true);
    }
    animator->SetBool("strafe", isSidestepping && (isGuarding || !lockedMovement));
}

bool Runner::Walk() {
    if (IsGoalkeeper() && player->isDummy) return false;
    isWalking = true;
    speed = std::min(speed, settings.walkingMaxSpeed);
    return true;
}

void Runner::ResumeRunning() {
    speed = 1;
    animator->SetBool("dribble", true);
}

void Runner::StopSidestepping() {
    if (IsStraightAhead()) animator->SetBool("dribble", true);
}

// ---- Continuing to run, or stopping ----

bool Runner::ShouldKeepRunning() const {
    if (player->IsLocked()) return true;
    return target || (IsControlledByStick() && IsFollowingStick() && !IsAtBounds());
}

void Runner::KeepRunning() {
    if (!HasOrder()) return;
    if (isStopping && IsMoving()) {
        isStopping = false;
        animator->SetFloat("angle", locomotionParams.angle);
        animator->SetBool("dribble", !lockedMovement);
    }
    if (!isStopping && !isWalking && !lockedMovement && !chase) topSpeed = std::max(topSpeed, speed);
}

void Runner::SlowDown() {
    if (IsMoving()) {
        isStopping = true;
        Brake();
        if (topSpeed > 0) FinishShortRun();
    } else {
        isStopping = false;
    }
    shouldTurnAtNextStep = false;
    locomotionParams.angleCheck = 0;
    animator->SetBool("dribble", false);
    animator->SetBool("strafe", false);
    Sprint(false);
    if (!IsMoving() && animationState.IsIdleFull()) animator->ResetTrigger("forceStop");
}

void Runner::Brake() {
    const bool isGuarding = IsGoalkeeper() && !HasBall();
    const float time = IsFacingPoint() || isGuarding ? settings.strafeDecceleration : settings.decceleration;
    speed = SmoothDamp(speed, 0, speedVelocity, time, DeltaTime());
    if (IsGoalkeeper()) SmoothStrafe({0, 0}, settings.strafeDecceleration);
    if (!IsMoving()) StandStill();
}

void Runner::StandStill() {
    speed = speedVelocity = 0;
    strafeDirection = {0, 0};
    isStopping = false;
    turnType = None;
}

/// After a run of only a few steps, turns the footballer in place to face his running direction.
void Runner::FinishShortRun() {
    constexpr float kMaxRunSpeed = 0.5f, kMinTurn = 45;
    const bool isBusyKeeper = IsGoalkeeper() && IsPlayerControlled() && IsAnimating();
    const bool wasShort = std::exchange(topSpeed, 0.0f) < kMaxRunSpeed;
    if (!wasShort || IsFacingPenalty() || lockedMovement || isBusyKeeper) return;
    if (std::abs(locomotionParams.angle) < kMinTurn) {
        locomotionParams.angle = 0;
        TurnGraduallyTowards(Position() + desiredDir * 5.0f);
    }
    animator->SetFloat("angle", locomotionParams.angle);
    animator->SetTrigger("standTurn");
}

void Runner::ClearTarget() {
    target.reset();
    topSpeed = 0;
}

void Runner::EndRun() {
    ClearTarget();
    isWalking = shouldTurnAtNextStep = false;
    UpdateSprint(false);
    for (const char* gait : {"dribble", "strafe", "sprint"}) animator->SetBool(gait, false);
    animator->ResetTrigger("validTurn");
}

void Runner::Halt() {
    StandStill();
    locomotionParams.angle = 0;
    animator->SetFloat("angle", 0);
}

}  // namespace Corvane::KeldarFootball::Player::v3
