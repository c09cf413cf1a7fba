#include "game/pitch/ball/BallController.h"

#include "engine/draw/Effects.h"
#include "game/pitch/ball/BallOwner.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<BallController> kBallController;
}

void BallController::Describe(Engine::Type<BallController>& type) {
    type.Base<FieldObject>();
    type.UpdateOrder(-110);  // before the match and the footballers, which query the ball's course
    type.LateOrder(-100);    // before components that display the state of play
    type.Fields<&BallController::obtainCollider, &BallController::goalCollider>();
    type.Field("koliesko", &BallController::koliesko).Optional();
    type.Field("ballTargetMarker", &BallController::ballTargetMarker).Optional();
    type.Field("look", &BallController::look).Optional();
    type.Field("trail", &BallController::trail).Optional();
    type.Fields<&BallController::rotationSpeed>();
}

void BallController::OnCreate() {
    type = FieldObjectType::Ball;
    movement = GetObject().Get<BallMovement>();
    movement->Init(*this);
    if (instance) return;
    instance = this;
    GetWorld().ForEach<Branka>([this](Branka& goal) { goal.Follow(*this); });
}

void BallController::OnStart() {
    HideTargetMarker();
    IsFocused(false);
}

// ---- Ownership ----

void BallController::SetPreviousOwner(BallOwner* value) { previousOwner = lastOwner = value; }

bool BallController::IsHumanTeamInPossession() const {
    const BallOwner* who = LastOwner();
    return who && who->ParentTeam() && who->ParentTeam()->isPlayerControlled;
}

void BallController::GiveTo(BallOwner* newOwner) {
    movement->ResetInactivity();
    Stop();
    ResetFlags(newOwner != nullptr);
    if (newOwner) isPassed = false;
    HideTargetMarker();
    obtainCollider->SetEnabled(!newOwner);
    if (newOwner == owner) return;

    UpdateOwnership(newOwner);
    MatchRules* match = MatchRules::Instance();
    if (match && match->IsPlaying()) match->UpdatePosession(newOwner);
    OwnerChanged.Raise(newOwner);
    if (trail) trail->isEmitting = false;
}

void BallController::ClearOwnership(BallOwner* newOwner) {
    previousOwner = lastOwner = puncher = nullptr;
    owner = newOwner;
}

void BallController::UpdateOwnership(BallOwner* newOwner) {
    puncher = nullptr;
    if (owner && !newOwner) previousOwner = lastOwner = owner;
    if (!owner && newOwner) {
        if (++ownerCount == 1) taker = newOwner;
        const bool isAssist = previousOwner && !previousOwner->Equals(newOwner) &&
                              Team::IsSameTeam(previousOwner->ParentTeam(), newOwner->ParentTeam());
        assisterId = isAssist ? previousOwner->ID() : 0;
        scorerId = newOwner->ID();
    }
    owner = newOwner;
}

bool BallController::ComesFromSetPiece() const {
    constexpr float kNearby = 85;  // about the distance from a corner to the front of the goal
    const BallOwner* last = LastOwner();
    const bool isTheirs = taker && last && Team::IsSameTeam(taker->ParentTeam(), last->ParentTeam());
    return isTheirs && ownerCount == 2 && glm::distance(Position(), spot) < kNearby;
}

void BallController::Lock(const BallOwner* by) {
    if (!owner || owner->Equals(by)) isLocked = true;
}
void BallController::Unlock(const BallOwner* by) {
    if (!owner || owner->Equals(by)) isLocked = false;
}

bool BallController::CanCatch(const BallOwner* by) const {
    if (isLocked) return false;
    if (!IsMoving()) return true;
    const bool isOwnPass = by && previousOwner == by && isPassed && !isDeflected && movement->WaitingForTargetReach();
    return framesSinceKick >= kFramesAfterKick && !isOwnPass;
}

// ---- Position ----

void BallController::PutAt(Vec3 position) {
    movement->PutAt(position);
    isBehindGoal = isInAut = false;
    spot = position;
    taker = nullptr;
    ownerCount = 0;
    if (trail) trail->Clear();
}

void BallController::SetParent(Object* anchor) {
    GetObject().SetParent(anchor);
    movement->ChangeParent(anchor);
}

Vec3 BallController::CameraAnchorPosition() const { return movement ? movement->DrawnPosition() : Position(); }

float BallController::Radius() const { return obtainCollider->Radius(); }

void BallController::SetRadius(float radius, bool colliderOnly) {
    goalCollider->SetRadius(radius);
    if (!colliderOnly) movement->SetRadius(radius);
}

void BallController::SetBallTargetVariables(bool isNewTarget) {
    const Vec3 way = Flat(Position() - Target());
    ballTargetDistance = glm::length(way);
    ballStartDirection = Normalized(way);
    isHeadingForTarget |= isNewTarget;
}

void BallController::Update() {
    constexpr float kSameWay = 0.1f;
    if (!IsBallMovingToTarget()) return;
    const Vec3 way = Flat(Position() - Target());
    const Vec3 turn = glm::abs(Normalized(way) - ballStartDirection);
    isHeadingForTarget = glm::length(way) <= ballTargetDistance && turn.x < kSameWay && turn.z < kSameWay;
    ballTargetDistance = glm::length(way);
}

// ---- Since the last kick ----

void BallController::ResetFlags(bool alsoGoal) {
    shooter = nullptr;
    wasKickIn = isLocked = hasTouchedPitch = isDeflected = checkCollisions = isHeadingForTarget = false;
    canChangeState = true;
    if (alsoGoal) ResetGoalFlags();
}

void BallController::ResetGoalFlags() {
    enteredGoal = nullptr;
    isInGoal = isGoalPending = hasNetCollision = false;
}

void BallController::HriskoHit(bool pass) {
    hasTouchedPitch = true;
    wasKickIn = false;
    if (pass || !isPassed) HideTargetMarker();
}

// ---- Display ----

void BallController::IsFocused(bool on) {
    if (koliesko) koliesko->SetActive(on);
}

void BallController::UpdateTargetMarker() {
    if (ballTargetMarker && MatchRules::Instance()) ballTargetMarker->SetActive(true);
}
void BallController::HideTargetMarker() {
    if (ballTargetMarker) ballTargetMarker->SetActive(false);
}

void BallController::ResetTrail(bool on) {
    if (!trail) return;
    trail->Clear();
    trail->isEmitting = on;
}

void BallController::UpdateMovementRotation(float amount, Vec3 direction) {
    constexpr float kDegrees = 75;
    const Vec3 axis = Normalized(direction);
    if (!owner || !look || axis == kZero) return;
    dribbleAngle = std::fmod(dribbleAngle + amount * kDegrees * rotationSpeed, 360.0f);
    look->SetRotation(glm::angleAxis(Radians(dribbleAngle), axis));
}

void BallController::Roll(Vec3 way) {
    const Vec3 axis = Normalized(glm::cross(kUp, way));
    if (look && axis != kZero) {
        look->SetRotation(glm::angleAxis(glm::length(way) / movement->Radius(), axis) * look->Rotation());
    }
}

Vec3 BallController::SmoothedPosition() {
    constexpr float kLeast = 0.3f, kMost = Core::PlayerHeight + 1, kTime = 0.1f;
    const Vec3 at = movement->DrawnPosition() + std::exchange(drawOffset, kZero), way = at - lastDrawn;
    const float leap = glm::distance(way, lastWay);
    const bool leaps = !IsMoving() && leap > kLeast && leap < kMost;
    if (leaps) {
        catchUpOffset -= way;
        catchUpTime = kTime;
    }
    lastWay = leaps ? kZero : way;
    lastDrawn = at;
    const float left = std::max(catchUpTime - Delta(), 0.0f);
    catchUpOffset *= catchUpTime > 0 ? left / catchUpTime : 0;
    catchUpTime = left;
    return at + catchUpOffset;
}

void BallController::UpdateVisuals() {
    constexpr float kAboveGrass = 0.03f;
    const auto place = [](Object* mark, Vec3 at) {
        if (mark && mark->IsActive()) mark->SetPlace({at.x, kAboveGrass, at.z}, Quat(1, 0, 0, 0));
    };
    const Vec3 drawn = SmoothedPosition();
    if (look) look->SetPosition(drawn);
    place(koliesko, drawn);
    place(ballTargetMarker, Target());
}

}  // namespace Corvane::KeldarFootball
