/*
 * Keeps the state of the ball apart from its motion, which is left to BallMovement: who has it or
 * had it last, what has happened since the last kick, and whether it is still on course for a
 * target. GiveTo stops the ball, resets the flags, lets UpdateOwnership work out assist and
 * scorer, and then tells the match and the listeners. UpdateVisuals smooths the drawn position
 * without touching the real one.
 */
#include "game/pitch/ball/BallController.h"

#include "engine/draw/Effects.h"
#include "game/foundation/basics/UpdateOrder.h"
#include "game/pitch/ball/BallOwner.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<BallController> kBallController;
}

void BallController::Describe(Engine::Type<BallController>& type) {
    type.Base<FieldObject>();
    type.SetUpdateOrder(UpdateOrder::kBall);
    type.SetLateUpdateOrder(LateUpdateOrder::kBall);
    type.Fields<&BallController::obtainCollider, &BallController::goalCollider>();
    type.Field("koliesko", &BallController::koliesko).MarkOptional();
    type.Field("ballTargetMarker", &BallController::ballTargetMarker).MarkOptional();
    type.Field("look", &BallController::model).MarkOptional();
    type.Field("trail", &BallController::trail).MarkOptional();
    type.Fields<&BallController::rotationSpeed>();
}

void BallController::OnCreate() {
    type = FieldObjectType::Ball;
    movement = GetObject().Get<BallMovement>();
    movement->Init(*this);
    // Each ball gets its movement, but only the first becomes the shared instance and subscribes
    // the goals that exist by then.
    if (instance) return;
    instance = this;
    GetWorld().ForEach<Branka>([this](Branka& goal) { goal.SubscribeTo(*this); });
}

void BallController::OnStart() {
    HideTargetMarker();
    IsFocused(false);
}

// ---- Ownership ----

void BallController::SetPreviousOwner(BallOwner* player) { previousOwner = lastOwner = player; }

bool BallController::IsHumanTeamInPossession() const {
    const BallOwner* possessor = CurrentOrLastOwner();
    return possessor && possessor->ParentTeam() && possessor->ParentTeam()->isPlayerControlled;
}

void BallController::GiveTo(BallOwner* newOwner) {
    movement->ResetInactivity();
    Stop();
    // Goal flags are cleared only when somebody takes the ball; releasing it keeps them.
    ResetFlags(newOwner != nullptr);
    if (newOwner) isPassed = false;
    HideTargetMarker();
    obtainCollider->SetEnabled(!newOwner);
    // Giving the ball to its present owner still stops it and resets the flags above, but raises
    // no event.
    if (newOwner == owner) return;

    UpdateOwnership(newOwner);
    MatchRules* match = MatchRules::Instance();
    if (match && match->IsPlaying()) match->UpdatePosession(newOwner);
    OwnerChanged.Raise(newOwner);
    if (trail) trail->isEmitting = false;
}

void BallController::ClearOwnership(BallOwner* newOwner) {
    // Forgets the history and raises no event, so no earlier player can be credited with an
    // assist.
    previousOwner = lastOwner = puncher = nullptr;
    owner = newOwner;
}

void BallController::UpdateOwnership(BallOwner* newOwner) {
    puncher = nullptr;
    if (owner && !newOwner) previousOwner = lastOwner = owner;
    if (!owner && newOwner) {
        if (++ownerCountSincePlaced == 1) setPieceTaker = newOwner;
        // A team-mate who picks up a pass credits the passer; picking up one's own ball or an
        // opponent's sets the assist to 0.
        const bool isAssist = previousOwner && !previousOwner->Equals(newOwner) &&
                              Team::IsSameTeam(previousOwner->ParentTeam(), newOwner->ParentTeam());
        assisterId = isAssist ? previousOwner->ID() : 0;
        scorerId = newOwner->ID();
    }
    owner = newOwner;
}

bool BallController::WasReceivedFromSetPiece() const {
    constexpr float kNearby = 85;  // about the distance from a corner to the front of the goal
    const BallOwner* receiver = CurrentOrLastOwner();
    const bool isSameTeam =
        setPieceTaker && receiver && Team::IsSameTeam(setPieceTaker->ParentTeam(), receiver->ParentTeam());
    // After PlaceAt the taker counts as owner 1 and the receiver as owner 2, so a third owner ends
    // this.
    return isSameTeam && ownerCountSincePlaced == 2 && glm::distance(Position(), placedPosition) < kNearby;
}

void BallController::Lock(const BallOwner* player) {
    if (!owner || owner->Equals(player)) isLocked = true;
}
void BallController::Unlock(const BallOwner* player) {
    if (!owner || owner->Equals(player)) isLocked = false;
}

bool BallController::CanCatch(const BallOwner* player) const {
    if (isLocked) return false;
    if (!IsMoving()) return true;
    // The passer cannot catch his own pass while it is still on its way to the target, unless it
    // was deflected.
    const bool isOwnPass =
        player && previousOwner == player && isPassed && !isDeflected && movement->WaitingForTargetReach();
    return framesSinceKick >= kFramesAfterKick && !isOwnPass;
}

// ---- Position ----

void BallController::PlaceAt(Vec3 position) {
    movement->PlaceAt(position);
    isBehindGoal = isInAut = false;
    // Starts a new count: the next player to gain the free ball becomes the taker in
    // UpdateOwnership.
    placedPosition = position;
    setPieceTaker = nullptr;
    ownerCountSincePlaced = 0;
    if (trail) trail->Clear();
}

void BallController::SetParent(Object* anchor) {
    GetObject().SetParent(anchor);
    movement->ChangeParent(anchor);
}

Vec3 BallController::CameraAnchorPosition() const { return movement ? movement->InterpolatedPosition() : Position(); }

float BallController::Radius() const { return obtainCollider->Radius(); }

void BallController::SetRadius(float radius, bool colliderOnly) {
    goalCollider->SetRadius(radius);
    if (!colliderOnly) movement->SetRadius(radius);
}

void BallController::SetBallTargetVariables(bool isNewTarget) {
    const Vec3 offset = Flat(Position() - Target());
    ballTargetDistance = glm::length(offset);
    ballStartDirection = Normalized(offset);
    isHeadingForTarget |= isNewTarget;
}

void BallController::Update() {
    constexpr float kMaxDeviation = 0.1f;
    if (!IsBallMovingToTarget()) return;
    const Vec3 offset = Flat(Position() - Target());
    const Vec3 deviation = glm::abs(Normalized(offset) - ballStartDirection);
    // On course means no farther from the target than in the last frame, and still in the starting
    // direction from it. If that was (1, 0, 0), an offset of (10, 0, 0.5) deviates by 0.05 and
    // passes, while (10, 0, 1.5) deviates by 0.15 and fails. Beyond the target the direction
    // flips, which fails too.
    isHeadingForTarget =
        glm::length(offset) <= ballTargetDistance && deviation.x < kMaxDeviation && deviation.z < kMaxDeviation;
    ballTargetDistance = glm::length(offset);
}

// ---- State since the last kick ----

void BallController::ResetFlags(bool resetGoalFlags) {
    shooter = nullptr;
    wasKickIn = isLocked = hasHitGround = isDeflected = checkCollisions = isHeadingForTarget = false;
    canReportEvent = true;
    if (resetGoalFlags) ResetGoalFlags();
}

void BallController::ResetGoalFlags() {
    enteredGoal = nullptr;
    isInGoal = isGoalPending = hasNetCollision = false;
}

void BallController::HriskoHit(bool hasReachedTarget) {
    hasHitGround = true;
    wasKickIn = false;
    if (hasReachedTarget || !isPassed) HideTargetMarker();
}

// ---- Display ----

void BallController::IsFocused(bool on) {
    if (koliesko) koliesko->SetActive(on);
}

void BallController::UpdateTargetMarker() {
    if (ballTargetMarker && GameBase::Settings().showsLandingMarker) ballTargetMarker->SetActive(true);
}
void BallController::HideTargetMarker() {
    if (ballTargetMarker) ballTargetMarker->SetActive(false);
}

void BallController::ResetTrail(bool restart) {
    if (!trail) return;
    trail->Clear();
    trail->isEmitting = restart;
}

void BallController::UpdateMovementRotation(float amount, Vec3 direction) {
    constexpr float kDegrees = 75;
    const Vec3 axis = Normalized(direction);
    if (!owner || !model || axis == kZero) return;
    dribbleAngle = std::fmod(dribbleAngle + amount * kDegrees * rotationSpeed, 360.0f);
    model->SetRotation(glm::angleAxis(Radians(dribbleAngle), axis));
}

void BallController::RotateByRolling(Vec3 step) {
    const Vec3 axis = Normalized(glm::cross(kUp, step));
    if (model && axis != kZero) {
        // Rolling without slipping: the angle in radians is distance over radius, so a step as
        // long as the radius turns the ball by about 57 degrees. Multiplying from the left turns
        // it about a world axis, on top of its present rotation.
        model->SetRotation(glm::angleAxis(glm::length(step) / movement->Radius(), axis) * model->Rotation());
    }
}

// Has to run once per frame, since it uses up drawOffset and advances the catch-up time.
Vec3 BallController::UpdateDrawnPosition() {
    constexpr float kMinJump = 0.3f, kMaxJump = Core::PlayerHeight + 1, kSmoothTime = 0.1f;
    const Vec3 position = movement->InterpolatedPosition() + std::exchange(drawOffset, kZero),
               step = position - lastDrawnPosition;
    const float change = glm::distance(step, lastDrawnStep);
    // Comparing with the previous step keeps a steady carry from counting as a jump. From kMaxJump
    // upwards, the change is shown at once.
    const bool isJump = !IsMoving() && change > kMinJump && change < kMaxJump;
    if (isJump) {
        // Holds the drawn ball back, then closes the gap evenly: after a jump of 1 unit at 0.02 s
        // per frame, it is drawn 0.8 behind, then 0.6, and arrives after 0.1 s.
        catchUpOffset -= step;
        catchUpTime = kSmoothTime;
    }
    // A jump is stored as no step, or the next ordinary frame would differ from it and restart the
    // catch-up time.
    lastDrawnStep = isJump ? kZero : step;
    lastDrawnPosition = position;
    const float remaining = std::max(catchUpTime - DeltaTime(), 0.0f);
    catchUpOffset *= catchUpTime > 0 ? remaining / catchUpTime : 0;
    catchUpTime = remaining;
    return position + catchUpOffset;
}

void BallController::UpdateVisuals() {
    constexpr float kAboveGrass = 0.03f;
    const auto placeMark = [](Object* mark, Vec3 position) {
        if (mark && mark->IsActive())
            mark->SetPositionAndRotation({position.x, kAboveGrass, position.z}, Quat(1, 0, 0, 0));
    };
    const Vec3 drawnPosition = UpdateDrawnPosition();
    if (model) model->SetPosition(drawnPosition);
    placeMark(koliesko, drawnPosition);
    placeMark(ballTargetMarker, Target());
}

}  // namespace Corvane::KeldarFootball
