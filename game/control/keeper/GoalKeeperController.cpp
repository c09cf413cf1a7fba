#include "game/control/keeper/GoalKeeperController.h"

#include "engine/physics/Collider.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/goal/GoalKeeperCollider.h"
#include "game/pitch/marks/JumpTargetMarker.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::Player::v3 {

namespace {
const Register<GoalKeeperController> kRegistered;
}

void GoalKeeperController::Describe(Engine::Type<GoalKeeperController>& type) {
    type.Base<PlayerController>();
    type.Field("gkProcedurals", &GoalKeeperController::gkProcedurals);
    type.Field("inHandsTimeout", &GoalKeeperController::inHandsTimeout);
    type.Action("PassHands", &GoalKeeperController::PassHands);
    type.Action("ShootHands", &GoalKeeperController::ShootHands);
    // His clips are a footballer's and his own.
    type.Awaits({"JoggingTickStart", "JoggingTickEnd", "PassingBall", "ShootingDoneEvent", "PenaltyDoneEvent", "Throw",
                 "TackleDoneEvent", "SlideDoneEvent", "Trick", "TrickDoneEvent", "CelebrationLoopIteration",
                 "CryLoopIteration", "Dummy", "PassHands", "ShootHands"});
}

// ---- Life ----

void GoalKeeperController::OnCreate() {
    PlayerController::OnCreate();
    post.Join(*player);
    for (GoalKeeperCollider* part : GetObject().GetAll<GoalKeeperCollider>()) colliders.emplace_back(part);
    ToggleColliders(int(JumpColliderType::Default));
}

void GoalKeeperController::OnStart() {
    PlayerController::OnStart();
    UpdateBasePosition(false);
    UpdateBaseRotation(false);
    JumpTargetMarker* marker = JumpTargetMarker::Instance();
    if (marker && !player->isDummy) marker->Hide();
}

void GoalKeeperController::OnDisable() { ForgetShot(); }

void GoalKeeperController::UpdateBody() {
    post.CountDown(!CurrentSave() && player->CanPass());
    if (!blockInput && post.hasFocus && post.LosesFocus()) return RemoveTarget();
    if (hasFocusPoint) {
        if (!IsShotOver()) return;
        hasFocusPoint = false;
        if (selectedJump && IsMoving()) {
            StopCharacter();
            hadTarget = true;
        }
    }
    if (!IsIdleFull()) return;
    selectedJump.reset();
    if (!animator->GetBool("gkJump")) isZakrok = false;  // the block never began
}

void GoalKeeperController::UpdateAnimSpeeds(bool hasBall) {
    PlayerController::UpdateAnimSpeeds(hasBall);
    animator->SetFloat("gkSpeed", ZakrokAnimSpeedMod());
}

bool GoalKeeperController::IsMoving() const {
    return HasBall() ? speed > kSpeedDelta : std::max(std::abs(strafe.x), std::abs(strafe.y)) > kSpeedDelta;
}

void GoalKeeperController::LookAt(Vec3 target) {
    if (!CurrentSave()) PlayerController::LookAt(target);
}

bool GoalKeeperController::StopCharacter(bool stopNav, bool force) {
    if (force) ForgetShot();
    return PlayerController::StopCharacter(stopNav, force);
}

// ---- His home ----

void GoalKeeperController::ResetPosition(bool alsoRotation) {
    ForgetShot();
    penalty = Penalty::None;
    GetObject().SetPosition(BasePosition());
    if (alsoRotation) ResetRotation();
}
void GoalKeeperController::ResetRotation() { SetRotation(Yaw(BaseRotation() * kForward)); }

// ---- His attention ----

void GoalKeeperController::AddTarget() {
    if (!hasFocusPoint && post.Follow()) hadTarget = false;
}

void GoalKeeperController::RemoveTarget() {
    if (!post.LeaveAlone()) return;
    if (HasBall()) StopCharacter();
    if (!IsHuman() && IsIdleFull() && !hasFocusPoint && !CheckBasePosition()) hadTarget = true;
}

void GoalKeeperController::BallOwnerChanged(BallOwner* owner) {
    if (owner) {
        if (post.IsTeamMate(owner) || !post.IsInRange(owner->Position())) return;
    } else if (selectedJump || !post.IsBallInArea()) {
        return;
    }
    hasFocusPoint = false;
    AddTarget();
}

/// Somebody has the ball who is not the shooter that he is ready for.
bool GoalKeeperController::IsShotOver() const {
    const MatchRules* match = MatchRules::Instance();
    if (match && !match->IsPlaying() && !isPenaltyMode) return true;
    const BallController* ball = BallController::Instance();
    const BallOwner* owner = ball ? ball->Owner() : nullptr;
    return owner && !(selectedJump && selectedJump->isPrepare && selectedJump->shooterId == owner->ID());
}

void GoalKeeperController::ForgetShot() {
    StopRoutine(pendingJump);
    pendingJump = nullptr;
    hasFocusPoint = isZakrok = false;
    selectedJump.reset();
    if (animator) animator->ResetTrigger("gkJump");
}

std::optional<Vec3> GoalKeeperController::SaveFocusPoint() const {
    return selectedJump ? std::optional(selectedJump->focusPoint) : std::nullopt;
}

// ---- His body ----

const ProceduralAnimation* GoalKeeperController::CurrentSave() const {
    if (!gkProcedurals) return nullptr;
    const AnimatorState next = animator->Next();
    const ProceduralAnimation* begun = next.name ? gkProcedurals->FindByHash(next.name) : nullptr;
    return begun ? begun : gkProcedurals->FindByHash(animator->Current().name);
}

bool GoalKeeperController::IsPlaying(SaveKind kind) const {
    const ProceduralAnimation* save = CurrentSave();
    return save && KindOf(*save) == kind;
}

void GoalKeeperController::ToggleDefaultCollider(bool on) {
    isSolid = on;
    if (!CurrentSave()) ToggleColliders(int(JumpColliderType::Default));
}

void GoalKeeperController::ToggleColliders(int types) {
    if (!isSolid) types &= ~int(JumpColliderType::Default);
    for (const Ref<GoalKeeperCollider>& part : colliders) {
        if (!part) continue;
        if (Collider* body = part->GetObject().Get<Collider>()) body->SetEnabled(types & int(part->colliderType));
    }
}

void GoalKeeperController::OnStateEnter(Animator& from, const AnimatorState& state) {
    PlayerController::OnStateEnter(from, state);
    canPunch = false;
    const ProceduralAnimation* save = gkProcedurals ? gkProcedurals->FindByHash(state.name) : nullptr;
    if (!save) return;
    const SaveKind kind = KindOf(*save);
    canPunch = kind == SaveKind::Punch || kind == SaveKind::Kick;
    ToggleColliders(save->colliderType);
}

/// A save is over: he turns to the ball that he has not got.
void GoalKeeperController::OnStateExit(Animator& from, const AnimatorState& state) {
    PlayerController::OnStateExit(from, state);
    if (!gkProcedurals || !gkProcedurals->FindByHash(state.name)) return;
    ToggleColliders(int(JumpColliderType::Default));
    hasFocusPoint = isZakrok = canPunch = false;
    selectedJump.reset();
    penalty = Penalty::None;
    penaltyJumpHint = ProceduralEventType::Unknown;

    const BallController* ball = BallController::Instance();
    if (!ball || ball->HasOwner() || post.hasFocus) return;
    if (isPenaltyMode) return ResetRotation();
    PlayerController::LookAt(ball->Position());
    if (post.IsBallInArea()) AddTarget();
}

bool GoalKeeperController::MoveRoot(Animator& from) {
    if (CurrentSave()) return MoveBySave(from), true;
    if (!body.IsIn("gkStrafe") || !(hasTarget || hasInput)) return false;
    post.Step(desiredDir * (Delta() * settings.baseRunSpeed), isPenaltyMode, SaveFocusPoint());
    return true;
}

/// The way of the clip, stretched to where hand and ball meet.
void GoalKeeperController::MoveBySave(const Animator& from) {
    Object& object = GetObject();
    Vec3 way = from.DeltaPosition();
    const Vec3 stretch = selectedJump ? selectedJump->proceduralScaleVector : kZero;
    if (stretch == kZero) return object.SetPlace(Position() + way, from.DeltaRotation() * object.Rotation());
    const Vec3 right = object.Right(), ahead = object.Forward();
    way += right * (glm::dot(way, right) * (stretch.x - 1)) + ahead * (glm::dot(way, ahead) * (stretch.z - 1));
    object.SetPosition(Position() + way);
}

}  // namespace Corvane::KeldarFootball::Player::v3
