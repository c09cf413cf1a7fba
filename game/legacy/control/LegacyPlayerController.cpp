#include "game/legacy/control/LegacyPlayerController.h"

#include "game/foundation/app/Utils.h"
#include "game/foundation/basics/UpdateOrder.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/LevelRules.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/contracts/PitchLayers.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::Player {

void LegacyPlayerController::Describe(Engine::Type<LegacyPlayerController>& type) {
    type.Base<AbstractController>();
    type.SetUpdateOrder(UpdateOrder::kFootballers);
    type.SetLateUpdateOrder(LateUpdateOrder::kFootballers);
    type.Fields<&LegacyPlayerController::ballAnchorFeet, &LegacyPlayerController::ballAnchorHands,
                &LegacyPlayerController::tackleFoot, &LegacyPlayerController::playerCollider,
                &LegacyPlayerController::procedurals, &LegacyPlayerController::defaultY>();

    type.Action("Pass", &LegacyPlayerController::Pass);
    type.Action("Shoot", &LegacyPlayerController::Shoot);
    type.Action("DoPenaltyKick", &LegacyPlayerController::DoPenaltyKick);
    type.Action("Throw", &LegacyPlayerController::Throw);
    type.Action("Tackle", &LegacyPlayerController::Tackle);
    type.Action("SlideTackle", &LegacyPlayerController::SlideTackle);
}

void LegacyPlayerController::OnCreate() {
    animator = GetObject().Get<Animator>();
    player = GetObject().Get<SoccerPlayer>();
    if (!animator || !player) Fail("a footballer's controller needs an Animator and a SoccerPlayer on the same object");
}

void LegacyPlayerController::OnStart() {
    if (const Camera* main = Camera::Main(GetWorld())) camera = &main->GetObject();
}

// ---- Facing direction ----

float LegacyPlayerController::AngleTo(Vec3 target) const {
    return FootballMath::SignedAngle(FacingDirection(), Flat(target - Position()));
}

// ---- Movement ----

bool LegacyPlayerController::InputMovePlayerTo(Vec3 destination, bool allowSprint, bool isDirection,
                                               Callback onReached) {
    const Vec3 direction =
        camera ? Utils::CamTransform(*camera, destination.x, destination.y) : Vec3(destination.x, 0, destination.y);
    return MovePlayerTo(-Normalized(direction), allowSprint, isDirection, std::move(onReached));
}

bool LegacyPlayerController::MovePlayerOnPath(std::span<const Vec3> path, bool allowSprint, bool force,
                                              Callback onReached) {
    if (path.empty()) return false;
    if (force) blockInput = false;
    movementPath.assign(path.rbegin(), path.rend());
    pathFinishedCallback = std::move(onReached);
    allowSprintOnPath = allowSprint;
    MovementPathReached();
    return true;
}

void LegacyPlayerController::MovementPathReached() {
    while (!movementPath.empty()) {
        const Vec3 next = movementPath.back();
        movementPath.pop_back();
        if (MovePlayerTo(next, allowSprintOnPath, false, [this] { MovementPathReached(); })) return;
    }
    if (pathFinishedCallback) std::exchange(pathFinishedCallback, {})();
}

void LegacyPlayerController::Vybeh(Vec3 entry, Vec3 start, Callback onReached) {
    MovePlayerOnPath(std::array{entry, start}, false, false, std::move(onReached));
}

// ---- Loose ball ----

void LegacyPlayerController::StopFinishedChase() {
    const BallController* ball = BallController::Instance();
    if (lockedOnBall && (!ball || ball->HasOwner() || !ball->IsMoving())) LockOnBall(false);
}

void LegacyPlayerController::ChangeBallAnchor(bool inHands) {
    if (HasBall()) player->Ball()->SetParent(GetBallAnchor(inHands));
}

bool LegacyPlayerController::TriggerCheck(Object& other, bool /*checkMovement*/) {
    static const int kBallLayer = Layers::IndexOf(PitchLayers::Ball);
    BallController* ball = BallController::Instance();
    if (other.Layer() != kBallLayer || HasBall() || !ball || !CanTakeBall(*ball)) return false;
    ball->Stop();
    player->GiveBall(ball);
    return true;
}

bool LegacyPlayerController::CanTakeBall(const BallController& ball) const {
    if (ball.HasOwner() || !ball.CanCatch(player) || ball.WillBounceOff(*player)) return false;
    const MatchRules* match = MatchRules::Instance();
    if (match) return match->IsPlaying();
    const LevelRules* level = LevelRules::Instance();
    return !level || level->CanAcceptBall();
}

// ---- Opponents ----

const BallOwner* LegacyPlayerController::FindOpponentToMark() {
    constexpr float kStartDistance = 20, kEndDistance = 25;
    const BallController* ball = BallController::Instance();
    const BallOwner* owner = ball ? ball->Owner() : nullptr;
    const bool isOpponent = owner && owner->Type() != FieldObjectType::Goalkeeper &&
                            !Team::IsSameTeam(owner->ParentTeam(), player->ParentTeam());
    isMarking =
        isOpponent && glm::distance(owner->Position(), Position()) < (isMarking ? kEndDistance : kStartDistance);
    return isMarking && glm::dot(Position() - owner->Position(), owner->Forward()) > 0 ? owner : nullptr;
}

void LegacyPlayerController::SetIsTackled() {
    if (std::exchange(isTackled, true)) return;
    tackledTimer = 0;
    SetColliderEnabled(false);
}

void LegacyPlayerController::SetColliderEnabled(bool on) { playerCollider->SetEnabled(on); }

// ---- Actions ----

void LegacyPlayerController::StartAction(std::string_view trigger) {
    animator->ResetTrigger("forcestop");
    animator->ResetTrigger("stop");
    animator->SetTrigger(trigger);
}

void LegacyPlayerController::CancelAction(std::span<const char* const> triggers) {
    if (!animator->IsInState("Idle")) ForceStop();
    for (const char* trigger : triggers) animator->ResetTrigger(trigger);
    player->SafeUnlock();
}

void LegacyPlayerController::Pass() {
    StopCharacter();
    player->FinishPassing();
}

void LegacyPlayerController::Shoot() {
    if (HasBall()) StopCharacter();
    player->FinishShooting();
}

int LegacyPlayerController::PickTrickNumber(int first, int last) {
    int drawn = lastTrickNumber;
    while (drawn == lastTrickNumber) drawn = GetWorld().random.Range(first, last + 1);
    return lastTrickNumber = drawn;
}

void LegacyPlayerController::StopTrick(bool needsCooldown) {
    if (!std::exchange(isSpecialMove, false)) return;
    hasTrickCooldown = needsCooldown;
    trickCooldownTimer = 0;
    if (BallController* ball = BallController::Instance()) ball->ResetTrail(false);
}

void LegacyPlayerController::UpdateTimers(float tackledSeconds) {
    trickCooldownTimer += DeltaTime();
    if (trickCooldownTimer >= Core::TrickCooldown) hasTrickCooldown = false;
    tackledTimer += DeltaTime();
    if (isTackled && tackledTimer >= tackledSeconds) {
        isTackled = false;
        SetColliderEnabled(true);
    }
}

const ProceduralAnimation* LegacyPlayerController::FindAnimation(std::string_view state) const {
    return procedurals ? procedurals->FindByHash(HashName(state)) : nullptr;
}

}  // namespace Corvane::KeldarFootball::Player
