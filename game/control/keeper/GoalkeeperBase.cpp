#include "game/control/keeper/GoalkeeperBase.h"

#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/LevelRules.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::Player::v3 {

void GoalkeeperBase::Describe(Engine::Type<GoalkeeperBase>& type) {
    type.Base<PlayerController>();
    type.Fields<&GoalkeeperBase::inHandsTimeout>();
    type.Action("PassHands", &GoalkeeperBase::PassHands);
    type.Action("ShootHands", &GoalkeeperBase::ShootHands);
}

void GoalkeeperBase::OnStart() {
    PlayerController::OnStart();
    UpdateBasePosition(false);
    UpdateBaseRotation(false);
}

bool GoalkeeperBase::IsMoving() const {
    return HasBall() ? Speed() > kMinMovingSpeed
                     : std::max(std::abs(strafeDirection.x), std::abs(strafeDirection.y)) > kMinMovingSpeed;
}

bool GoalkeeperBase::StopCharacter(bool stopNav, bool force) {
    if (force) CancelSave();
    return PlayerController::StopCharacter(stopNav, force);
}

void GoalkeeperBase::CancelSave() {
    StopRoutine(pendingSave);
    pendingSave = nullptr;
    if (HasFocusPoint() || activity == Activity::BlockAttacker) LookForBall();
    if (animator) animator->ResetTrigger("gkJump");
}

// ---- Home position ----

void GoalkeeperBase::UpdateBasePosition(bool force) {
    if (basePosition && !force) return;
    basePosition = Position();
    basePosition->y = DefaultY();
}

void GoalkeeperBase::UpdateBaseRotation(bool force) {
    if (!baseRotation || force) baseRotation = GetObject().Rotation();
}

void GoalkeeperBase::ResetPosition() {
    CancelSave();
    GetObject().SetPosition(BasePosition());
    ResetRotation();
}

void GoalkeeperBase::ResetRotation() { SetRotation(Yaw(BaseRotation() * kForward)); }

bool GoalkeeperBase::CheckBasePosition() {
    constexpr float kMaxDistance = 2.5f;
    if (glm::distance(Flat(Position()), Flat(BasePosition())) <= kMaxDistance) return false;
    RunTo(BasePosition());
    return true;
}

// ---- Focus ----

Branka* GoalkeeperBase::Goal() const { return player->ParentTeam() ? player->ParentTeam()->branka.Get() : nullptr; }

bool GoalkeeperBase::IsTeamMate(const BallOwner* other) const {
    return other && Team::IsSameTeam(other->ParentTeam(), player->ParentTeam());
}

bool GoalkeeperBase::IsBallInOwnPenaltyArea() const {
    const Stadium* stadium = Stadium::Instance();
    const BallController* ball = BallController::Instance();
    return !stadium || !player->ParentTeam() ||
           (ball && stadium->IsInPenaltyArea(ball->Position(), player->ParentTeam()->fieldSide));
}

bool GoalkeeperBase::IsWithinPenalty(Vec3 position) const {
    const Branka* goal = Goal();
    const float range = goal ? goal->GetGkReactionRange() : -1;
    return range < 0 || glm::distance(Flat(position), Flat(BasePosition())) < range;
}

/// True if the goalkeeper may go for the ball: it is in play, he doesn't have it, and he isn't disabled.
bool GoalkeeperBase::CanFollowBall() const {
    const LevelRules* level = LevelRules::Instance();
    return !MatchRules::IsStopped() && (!level || level->CanAcceptBall()) && !HasBall() && !completeUpdateBlock;
}

void GoalkeeperBase::AddTarget() {
    if (activity != Activity::GuardGoal || !CanFollowBall() || IsFacingPenalty()) return;
    const BallController* ball = BallController::Instance();
    if (!ball) return;
    const BallOwner* last = ball->HasOwner() ? ball->Owner() : ball->PreviousOwner();
    const bool isPassToHim = !ball->HasOwner() && player->IsPasee();
    if (!isPassToHim && IsTeamMate(last)) return;
    activity = Activity::FollowBall;
}

void GoalkeeperBase::RemoveTarget() {
    if (activity != Activity::FollowBall) return;
    activity = Activity::GuardGoal;
    if (HasBall()) StopCharacter();
    if (!IsPlayerControlled() && IsIdleFull()) CheckBasePosition();
}

bool GoalkeeperBase::ShouldLoseFocus() const {
    const BallController* ball = BallController::Instance();
    if (!CanFollowBall() || !ball) return true;
    return ball->HasOwner() ? IsTeamMate(ball->Owner()) : !IsBallInOwnPenaltyArea();
}

/// Makes the goalkeeper follow the ball if it is near, or guard his goal otherwise.
void GoalkeeperBase::LookForBall() {
    activity = Activity::GuardGoal;
    if (!ShouldLoseFocus() && IsWithinPenalty(BallController::Instance()->Position())) AddTarget();
}

/// Makes the goalkeeper crouch while an attacker with the ball is close, unless `isSafe` is true. Uses hysteresis, so
/// that he doesn't keep switching between stances.
void GoalkeeperBase::UpdateStance(bool isSafe) {
    constexpr float kNearDistance = 25, kFarDistance = 28;
    const BallController* ball = BallController::Instance();
    const BallOwner* owner = ball ? ball->Owner() : nullptr;
    if (isSafe || !owner || !HasFocus()) {
        isThreatened = false;
        return;
    }
    const float distance = glm::distance(Flat(owner->Position()), Flat(BasePosition()));
    isThreatened = distance < (isThreatened ? kFarDistance : kNearDistance);
}

void GoalkeeperBase::UpdatePoses(bool hasBall) {
    enum StandPose { Free, BallAtFeet, Ready, BallInHands };
    const bool isGoalKick = SetPiece::Current().KindForHumanTeam() == SetPiece::GoalKick;
    const bool inHands = hasBall && player->BallInHands();
    UpdateStance(hasBall || isGoalKick);
    animator->SetFloat("standPose", float(inHands ? BallInHands : hasBall ? BallAtFeet : isGoalKick ? Free : Ready));
    animator->SetFloat("jogPose", inHands ? 1 : 0);
    animator->SetFloat("gkStance", isThreatened ? 1 : 0);
    animator->SetFloat("sideways", std::abs(glm::dot(GetObject().Right(), desiredDir)));
}

// ---- Movement ----

bool GoalkeeperBase::IsFacingPenalty() const {
    const GameBase* game = GameBase::Instance();
    return game && game->IsPenalty();
}

bool GoalkeeperBase::MovePlayerTo(Vec3 destination, bool allowSprint, bool isDirection, Callback onReached) {
    const Vec3 position = isDirection ? destination : AwayFromAttacker(destination);
    return PlayerController::MovePlayerTo(position, allowSprint, isDirection, std::move(onReached));
}

/// Moves a target position back towards the goal if it is too close to an attacker with the ball. Otherwise, the
/// goalkeeper would stand right in front of the shooter and catch every shot.
Vec3 GoalkeeperBase::AwayFromAttacker(Vec3 position) const {
    constexpr float kMinDistance = 14, kMinLineDistance = 2.5f;
    const BallController* ball = BallController::Instance();
    const BallOwner* attacker = ball ? ball->Owner() : nullptr;
    const bool playsAsInMatch = GameBase::Settings().hasMatchGoalkeepers;
    if (!playsAsInMatch || !Goal() || !attacker || IsTeamMate(attacker)) return position;
    const Vec3 goalCentre = Flat(Goal()->GetObject().Position()), fromGoal = Flat(position) - goalCentre;
    const float maxLineDistance =
        std::max(glm::distance(Flat(attacker->Position()), goalCentre) - kMinDistance, kMinLineDistance);
    const float lineDistance = glm::dot(fromGoal, Goal()->Forward());
    return lineDistance <= maxLineDistance
               ? position
               : goalCentre + fromGoal * (maxLineDistance / lineDistance) + kUp * position.y;
}

/// The point that the goalkeeper faces: the footballer who has the ball, or else the ball. Once the goalkeeper has
/// chosen a save, he keeps facing the point where the ball was at that time.
Vec3 GoalkeeperBase::WatchedPoint() const {
    if (const auto focus = FocusPointOfSave()) return *focus;
    const BallController* ball = BallController::Instance();
    return ball && ball->HasOwner() ? ball->Owner()->Position() : ball ? ball->Position() : Position();
}

/// Updates the direction in which the goalkeeper strafes while facing the ball. At penalties, he only moves sideways.
void GoalkeeperBase::StrafeToGuard() {
    if (IsFacingPenalty()) {
        const float side = glm::dot(GetObject().Right(), desiredDir);
        if (side != 0) strafeDirection.x = std::copysign(Speed(), side);
        return;
    }
    desiredDirDot = 1;
    if (!BallController::Instance()) return;
    const Vec3 forward = Normalized(Flat(WatchedPoint() - Position()));
    const Vec3 right(forward.z, 0, -forward.x);
    const Vec2 direction = Normalized(Vec2(glm::dot(right, smoothedDir), glm::dot(forward, smoothedDir)));
    if (HasFocus()) {
        SmoothStrafe(direction, settings.strafeAcceleration);
    } else {
        strafeDirection = direction;
    }
}

bool GoalkeeperBase::ApplyCustomRootMotion(Animator& sourceAnimator) {
    if (IsPlayingSave()) return ApplySaveRootMotion(sourceAnimator), true;
    if (!animationState.IsInState("gkStrafe") || !(target || IsStickHeld())) return false;
    MoveSideways();
    return true;
}

/// Makes the goalkeeper sidestep while facing the ball. At penalties, he stays on the goal line.
void GoalkeeperBase::MoveSideways() {
    constexpr float kMaxZ = 7.7f;
    const Vec3 position = Position();
    Vec3 newPosition = position + desiredDir * (DeltaTime() * settings.baseRunSpeed);
    if (IsFacingPenalty()) {
        newPosition = {position.x, newPosition.y, std::clamp(newPosition.z, -kMaxZ, kMaxZ)};
        return GetObject().SetPosition(newPosition);
    }
    const Vec3 facing = Normalized(Flat(WatchedPoint() - position));
    GetObject().SetPositionAndRotation(newPosition, facing == kZero ? GetObject().Rotation() : LookRotation(facing));
    // Don't use `strafeDirection` here. It is smoothed so much that the goalkeeper's feet would hardly move.
    animator->SetFloat("x", glm::dot(GetObject().Right(), desiredDir));
    animator->SetFloat("y", glm::dot(GetObject().Forward(), desiredDir));
}

// ---- Holding the ball ----

void GoalkeeperBase::ChangeBallAnchor(bool inHands) {
    if (!HasBall()) return;
    PlayerController::ChangeBallAnchor(inHands);
    MatchRules* match = MatchRules::Instance();
    if (!inHands || !IsPlayerControlled() || !match || match->IsFacingPenalty()) return;
    inHandsTime = inHandsTimeout;
    match->ToggleTimer(true);
    match->UpdateBrankarTimer(int(std::ceil(inHandsTime)));
}

/// Sets whether the goalkeeper has the ball, and whether he holds it in his hands. An AI goalkeeper who receives the
/// ball during a run stops, because he can't kick while running.
void GoalkeeperBase::GiveBall(bool has, bool inHands) {
    PlayerController::GiveBall(has, inHands);
    if (has && target && !IsPlayerControlled()) StopCharacter();
    if (MatchRules* match = MatchRules::Instance(); match && !has) match->ToggleTimer(false);
}

/// Counts down the time for which the player's goalkeeper may hold the ball. When the time is up, makes him kick the
/// ball away.
void GoalkeeperBase::UpdateHoldTimer() {
    MatchRules* match = MatchRules::Instance();
    if (!IsPlayerControlled() || !match || !match->IsTimerActive()) return;
    if (!IsPlayingSave() && player->CanPass()) inHandsTime -= DeltaTime();
    match->UpdateBrankarTimer(int(std::ceil(std::max(inHandsTime, 0.0f))));
    if (inHandsTime >= 0) return;
    ForceBrankarHandShoot();
    match->ToggleTimer(false);
}

void GoalkeeperBase::ForceBrankarHandShoot() {
    const Team* team = player->ParentTeam();
    const bool isLeft = !team || team->fieldSide == FieldSide::Left;
    const float distance = 20 + GetWorld().random.Range(-10.0f, 10.0f);
    player->SetAngle(isLeft ? 90 : -90);
    player->SetShotPower(0.75f);
    player->ShootBall({isLeft ? -distance : distance, 0, 0}, false);
    MatchRules::Instance()->SetWasGK_KickIn(true);
}

// ---- Releasing the ball ----

void GoalkeeperBase::ShootBall(Vec3 target, bool fromGround) {
    if (player->isDummy) return fromGround ? PenaltyDoneEvent() : void();
    if (fromGround) return CornerAnim();
    LookAt(target);
    ChangeBallAnchor(false);
    StartAction("shootFromHands");
}

void GoalkeeperBase::PassHands() {
    passTarget.reset();
    player->FinishPassing();
}

void GoalkeeperBase::ShootHands() { player->ShootFinished(false, std::exchange(passTarget, {}).has_value()); }

void GoalkeeperBase::PenaltyDoneEvent() { player->ShootFinished(true, false); }

}  // namespace Corvane::KeldarFootball::Player::v3
