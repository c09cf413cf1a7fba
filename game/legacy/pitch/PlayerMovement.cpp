#include "game/legacy/pitch/PlayerMovement.h"

#include "game/foundation/basics/UpdateOrder.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/stadium/Stadium.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<PlayerMovement> kPlayerMovement;
}

void PlayerMovement::Describe(Type<PlayerMovement>& type) {
    type.SetUpdateOrder(UpdateOrder::kFootballers + 5);
    type.Fields<&PlayerMovement::movementSpeed, &PlayerMovement::acceleration, &PlayerMovement::speedCurve,
                &PlayerMovement::turnSpeed, &PlayerMovement::turnSpeedWBallMult, &PlayerMovement::speedTurnRatio,
                &PlayerMovement::turningSpeedLerpMax, &PlayerMovement::sprintSpeedMod,
                &PlayerMovement::strafingSpeedMod>();
}

void PlayerMovement::OnCreate() { player = GetObject().Get<SoccerPlayer>(); }

float PlayerMovement::MaxSpeed() const {
    return movementSpeed * speedMod * GameBase::Settings().baseSpeed * (parent ? parent->SpeedMod() : 1) *
           (isSprinting ? sprintSpeedMod : 1);
}

// ---- Movement commands ----

void PlayerMovement::MoveByDirection(Vec3 direction, const BallOwner* lookTarget, Callback onFinished) {
    constexpr float kFar = 50;
    MoveTo(GetObject().Position() - direction * kFar, lookTarget, std::move(onFinished));
}

void PlayerMovement::MoveTo(Vec3 target, const BallOwner* lookTarget, Callback onReached) {
    if (!isMoving) PresetMovement(0, 1);
    if (Flat(target) != moveTarget) {
        moveTarget = Flat(target);
        lastDistance = glm::distance(moveTarget, Flat(GetObject().Position()));
        hasApproachedTarget = false;
    }
    moveFocus = lookTarget;
    movementCallback = std::move(onReached);
    speedMod = 1;
}

void PlayerMovement::PresetMovement(float value, float mod) {
    progress = value;
    speedMod = mod;
    isMoving = true;
}

void PlayerMovement::Pause() { wasMoving |= std::exchange(isMoving, false); }

bool PlayerMovement::Resume() {
    isMoving |= wasMoving;
    return std::exchange(wasMoving, false);
}

void PlayerMovement::Stop() {
    isMoving = wasMoving = false;
    moveFocus = nullptr;
    progress = 0;
    movementCallback = nullptr;
}

// ---- Frame update ----

void PlayerMovement::Update() {
    const AbstractController& controller = *player->Controller();
    if (!isMoving || controller.LockedMovement() || MaxSpeed() <= 0) return;
    Object& body = GetObject();
    const BallController* ball = BallController::Instance();
    const bool chasesBall = ball && controller.IsLockedOnBall();
    if (chasesBall) moveTarget = Flat(ball->CanBeFocused() ? ball->Position() : ball->Target());

    const Vec3 toTarget = moveTarget - Flat(body.Position());
    const float distance = glm::length(toTarget);
    if (DetectArrival(distance)) {
        if (!chasesBall) return FinishMovement();
        if (!ball->CanBeFocused()) return parent->SetAnimationSpeed(0);  // the ball will land here
    }
    progress = std::min(1.0f, progress + acceleration * DeltaTime());
    const Vec3 direction =
        moveFocus && !player->IsFocusing() ? Strafe(Normalized(toTarget)) : Turn(Normalized(toTarget));
    const Vec3 next = ClampToField(body.Position() + direction * speed * DeltaTime());
    body.SetPosition({next.x, controller.DefaultY(), next.z});
    if (player->HasBall() && !player->BallInHands()) {
        player->Ball()->UpdateMovementRotation(speed * DeltaTime(), body.Right());
    }
}

/// Turns the footballer towards `desiredDirection` and returns his new direction. He slows down while he turns.
Vec3 PlayerMovement::Turn(Vec3 desiredDirection) {
    const float turnRate =
        turnSpeed * (player->HasBall() ? turnSpeedWBallMult : 1) / (isSprinting ? sprintSpeedMod : 1);
    const float basePace = speedCurve.Evaluate(progress);
    const float heading = GetObject().Heading();
    const float turnShare = DeltaTime() * Lerp(turnRate * speedTurnRatio, turnRate, basePace);
    const Vec3 newDirection = desiredDirection == kZero
                                  ? GetObject().Forward()
                                  : DirectionFromYaw(LerpAngle(heading, Yaw(desiredDirection), turnShare));
    const float ahead = Clamp01(glm::dot(GetObject().Forward(), newDirection));
    const float speedShare = basePace * Lerp(turningSpeedLerpMax, 1, ahead);
    speed = speedShare * MaxSpeed();
    parent->SetAnimationSpeed(speed / movementSpeed);
    GetObject().SetRotation(LookRotation(newDirection));
    return newDirection;
}

/// Moves the footballer in `direction` while he keeps facing `moveFocus`. He is slower when he moves sideways or
/// backwards.
Vec3 PlayerMovement::Strafe(Vec3 direction) {
    const float ahead = glm::dot(direction, GetObject().Forward()), aside = glm::dot(direction, GetObject().Right());
    const float speedShare = ahead < 0 ? strafingSpeedMod : Lerp(strafingSpeedMod, 1, 1 - std::abs(aside));
    speed = speedCurve.Evaluate(progress) * speedShare * MaxSpeed();
    parent->SetMovementAxis(ahead, aside);
    parent->SetAnimationSpeed(1);
    const float turnShare = DeltaTime() * turnSpeed * speedTurnRatio;
    const Vec3 toFocus = moveFocus->Position() - GetObject().Position();
    GetObject().SetRotation(YawRotation(LerpAngle(GetObject().Heading(), Yaw(toFocus), turnShare)));
    return direction;
}

/// Clamps `position` to the pitch during a match. Goalkeepers and the footballer with the ball may leave the pitch.
Vec3 PlayerMovement::ClampToField(Vec3 position) const {
    const MatchRules* match = MatchRules::Instance();
    const Stadium* stadium = Stadium::Instance();
    Vec3 inside;
    const bool isUnrestricted = !match || match->gameState == GameState::MatchPreview || !stadium ||
                                player->HasBall() || player->IsGoalkeeper();
    return isUnrestricted || stadium->IsInsideField(position, inside) ? position : inside;
}

// ---- Arriving ----

/// Whether the footballer has reached or overshot his target. Called every frame with his current distance to the
/// target.
bool PlayerMovement::DetectArrival(float distance) {
    constexpr float kPassingDistance = 5, kArrivalDistance = 0.63f;
    const bool isMovingAway = distance > lastDistance;
    hasApproachedTarget |= distance < lastDistance;
    lastDistance = distance;
    return distance <= kArrivalDistance || (distance < kPassingDistance && isMovingAway && hasApproachedTarget);
}

void PlayerMovement::FinishMovement() {
    const Callback reached = std::exchange(movementCallback, {});
    Stop();
    if (reached) return reached();
    player->Controller()->StopCharacter(false, false);
}

}  // namespace Corvane::KeldarFootball
