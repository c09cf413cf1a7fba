/*
 * Holds the shared behaviour of legacy footballer controllers: following paths, taking a loose
 * ball, marking an opponent, and starting or ending actions. Paths advance through callbacks, with
 * each point reached starting the next leg. Tackles and tricks set flags that UpdateTimers later
 * clears, so it has to run regularly or a tackled footballer keeps his collider off. The methods
 * registered in Describe are reached by their string names, which must stay in step with their
 * callers.
 */
#include "game/legacy/control/LegacyController.h"

#include "game/foundation/app/Utils.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/LevelRules.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/contracts/PitchLayers.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::Player {

void LegacyController::Describe(Engine::Type<LegacyController>& type) {
    type.Base<AbstractController>();
    type.SetUpdateOrder(-50);
    type.SetLateUpdateOrder(-50);
    type.Fields<&LegacyController::ballAnchorFeet, &LegacyController::ballAnchorHands, &LegacyController::tackleFoot,
                &LegacyController::playerCollider, &LegacyController::procedurals, &LegacyController::defaultY>();

    type.Action("Pass", &LegacyController::Pass);
    type.Action("Shoot", &LegacyController::Shoot);
    type.Action("DoPenaltyKick", &LegacyController::DoPenaltyKick);
    type.Action("Throw", &LegacyController::Throw);
    type.Action("Tackle", &LegacyController::Tackle);
    type.Action("SlideTackle", &LegacyController::SlideTackle);
}

void LegacyController::OnCreate() {
    animator = GetObject().Get<Animator>();
    player = GetObject().Get<SoccerPlayer>();
    if (!animator || !player) Fail("a footballer's controller needs an Animator and a SoccerPlayer on the same object");
}

void LegacyController::OnStart() {
    if (const Camera* main = Camera::Main(GetWorld())) camera = &main->GetObject();
}

// ---- Facing direction ----

float LegacyController::AngleTo(Vec3 target) const {
    return FootballMath::SignedAngle(FacingDirection(), Flat(target - Position()));
}

// ---- Movement ----

bool LegacyController::InputMovePlayerTo(Vec3 destination, bool allowSprint, bool isDirection, Callback onReached) {
    // `destination` holds a stick tilt in x and y, not a point on the pitch. Without a camera, it
    // maps straight to the x and z axes. Only its direction counts, since it is normalized below.
    const Vec3 direction =
        camera ? Utils::CamTransform(*camera, destination.x, destination.y) : Vec3(destination.x, 0, destination.y);
    return MovePlayerTo(-Normalized(direction), allowSprint, isDirection, std::move(onReached));
}

bool LegacyController::MovePlayerOnPath(std::span<const Vec3> path, bool allowSprint, bool force, Callback onReached) {
    if (path.empty()) return false;
    if (force) blockInput = false;
    // Stored backwards so that the next point can be popped from the end: A, B, C becomes C, B, A.
    // An unfinished path is replaced, and its callback is dropped without being called.
    movementPath.assign(path.rbegin(), path.rend());
    pathFinishedCallback = std::move(onReached);
    allowSprintOnPath = allowSprint;
    // The callback must be in place by now, because the path can finish within this call if no
    // point starts a movement.
    MovementPathReached();
    return true;
}

void LegacyController::MovementPathReached() {
    while (!movementPath.empty()) {
        const Vec3 next = movementPath.back();
        movementPath.pop_back();
        // A point for which MovePlayerTo returns false is passed over; otherwise the loop resumes
        // from the callback.
        if (MovePlayerTo(next, allowSprintOnPath, false, [this] { MovementPathReached(); })) return;
    }
    // The member is emptied before the call, so the callback can start a new path with a callback
    // of its own.
    if (pathFinishedCallback) std::exchange(pathFinishedCallback, {})();
}

void LegacyController::Vybeh(Vec3 entry, Vec3 start, Callback onReached) {
    MovePlayerOnPath(std::array{entry, start}, false, false, std::move(onReached));
}

// ---- Loose ball ----

void LegacyController::StopFinishedChase() {
    const BallController* ball = BallController::Instance();
    // The chase ends once the ball is gone, has an owner or lies still.
    if (lockedOnBall && (!ball || ball->HasOwner() || !ball->IsMoving())) LockOnBall(false);
}

void LegacyController::ChangeBallAnchor(bool inHands) {
    if (HasBall()) player->Ball()->SetParent(GetBallAnchor(inHands));
}

bool LegacyController::TriggerCheck(Object& other, bool /*checkMovement*/) {
    static const int kBallLayer = Layers::IndexOf(PitchLayers::Ball);
    BallController* ball = BallController::Instance();
    if (other.Layer() != kBallLayer || HasBall() || !ball || !CanTakeBall(*ball)) return false;
    ball->Stop();
    player->GiveBall(ball);
    return true;
}

bool LegacyController::CanTakeBall(const BallController& ball) const {
    if (ball.HasOwner() || !ball.CanCatch(player) || ball.WillBounceOff(*player)) return false;
    const MatchRules* match = MatchRules::Instance();
    // A match takes precedence over the level's rules. With neither present, the ball may be
    // taken.
    if (match) return match->IsPlaying();
    const LevelRules* level = LevelRules::Instance();
    return !level || level->CanAcceptBall();
}

// ---- Opponents ----

const BallOwner* LegacyController::FindOpponentToMark() {
    constexpr float kStartDistance = 20, kEndDistance = 25;
    const BallController* ball = BallController::Instance();
    const BallOwner* owner = ball ? ball->Owner() : nullptr;
    const bool isOpponent = owner && owner->Type() != FieldObjectType::Goalkeeper &&
                            !Team::IsSameTeam(owner->ParentTeam(), player->ParentTeam());
    // The two distances keep marking from flickering at the edge. At 22, an opponent stays marked
    // if he already was, but isn't newly marked.
    isMarking =
        isOpponent && glm::distance(owner->Position(), Position()) < (isMarking ? kEndDistance : kStartDistance);
    // Null is also returned when the footballer is behind the opponent, yet `isMarking` stays
    // true, so the longer distance still applies on the next call.
    return isMarking && glm::dot(Position() - owner->Position(), owner->Forward()) > 0 ? owner : nullptr;
}

void LegacyController::SetIsTackled() {
    // Another tackle in the meantime doesn't restart the timer.
    if (std::exchange(isTackled, true)) return;
    tackledTimer = 0;
    SetColliderEnabled(false);
}

void LegacyController::SetColliderEnabled(bool on) { playerCollider->SetEnabled(on); }

// ---- Actions ----

void LegacyController::StartAction(std::string_view trigger) {
    // A stop trigger still set from earlier could cut the new action short, so both are cleared
    // first.
    animator->ResetTrigger("forcestop");
    animator->ResetTrigger("stop");
    animator->SetTrigger(trigger);
}

void LegacyController::CancelAction(std::span<const char* const> triggers) {
    if (!animator->IsInState("Idle")) ForceStop();
    // Clears triggers that haven't fired yet, or the cancelled action could still start after the
    // stop.
    for (const char* trigger : triggers) animator->ResetTrigger(trigger);
    player->SafeUnlock();
}

void LegacyController::Pass() {
    StopCharacter();
    player->FinishPassing();
}

void LegacyController::Shoot() {
    if (HasBall()) StopCharacter();
    player->FinishShooting();
}

// Redraws until the number differs from the last one, so the range must hold at least two numbers.
// The upper bound of the draw is exclusive: 1 and 3 give 1, 2 or 3.
int LegacyController::PickTrickNumber(int first, int last) {
    int drawn = lastTrickNumber;
    while (drawn == lastTrickNumber) drawn = GetWorld().random.Range(first, last + 1);
    return lastTrickNumber = drawn;
}

void LegacyController::StopTrick(bool needsCooldown) {
    // Without a trick in progress nothing changes, so a stray call can't start a cooldown or
    // restart its timer.
    if (!std::exchange(isSpecialMove, false)) return;
    hasTrickCooldown = needsCooldown;
    trickCooldownTimer = 0;
    if (BallController* ball = BallController::Instance()) ball->ResetTrail(false);
}

void LegacyController::UpdateTimers(float tackledSeconds) {
    trickCooldownTimer += DeltaTime();
    if (trickCooldownTimer >= Core::TrickCooldown) hasTrickCooldown = false;
    tackledTimer += DeltaTime();
    // The timer keeps growing after the recovery, so the flag is needed to switch the collider
    // back on just once per tackle.
    if (isTackled && tackledTimer >= tackledSeconds) {
        isTackled = false;
        SetColliderEnabled(true);
    }
}

const ProceduralAnimation* LegacyController::FindAnimation(std::string_view state) const {
    // Gives nullptr if no procedural animations are assigned, so callers must be ready for that.
    return procedurals ? procedurals->FindByHash(HashName(state)) : nullptr;
}

}  // namespace Corvane::KeldarFootball::Player
