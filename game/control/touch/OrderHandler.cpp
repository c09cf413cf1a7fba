#include "game/control/touch/OrderHandler.h"

#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/IBrankarController.h"
#include "game/pitch/contracts/LevelRules.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

// ---- Current situation ----

SoccerPlayer* OrderHandler::ControlledPlayer() const {
    return controller ? dynamic_cast<SoccerPlayer*>(controller->GetPlayerComponent()) : nullptr;
}
bool OrderHandler::IsControllingFieldPlayer() const {
    return controller && controller->Type() == FieldObjectType::FieldPlayer;
}
bool OrderHandler::IsControllingGoalkeeper() const {
    return controller && controller->Type() == FieldObjectType::Goalkeeper;
}

bool OrderHandler::IsTakingSetPiece() const {
    const SetPiece& piece = SetPiece::Current();
    return piece && ControlledPlayer() && piece.taker == ControlledPlayer();
}

bool OrderHandler::ControlledPlayerHasBall() const { return ControlledPlayer() && ControlledPlayer()->HasBall(); }
bool OrderHandler::IsPassing() const {
    return ControlledPlayerHasBall() && ControlledPlayer()->State() == PlayerState::Passing;
}

bool OrderHandler::IsRebound() const { return ball && ball->WasPunch() && ball->IsHumanTeamInPossession(); }

const BallOwner* OrderHandler::LastToTouchBall() const {
    if (!ball) return nullptr;
    return ball->HasOwner() || IsRebound() ? ball->CurrentOrLastOwner() : ball->PreviousOwner();
}

bool OrderHandler::WasLastTouchedByOpponent() const {
    const BallOwner* last = LastToTouchBall();
    return last && !ball->HasOwner() && last->ParentTeam() && !last->ParentTeam()->isPlayerControlled;
}

bool OrderHandler::IsKickAllowed() {
    const SetPiece& piece = SetPiece::Current();
    if (MatchRules::Instance()) return !piece || piece.canBeTaken;
    const LevelRules* level = LevelRules::Instance();
    return !level || level->canShoot;
}

bool OrderHandler::IsOpenPlay() {
    const MatchRules* match = MatchRules::Instance();
    return !match || (match->IsPlaying() && !match->setPiece);
}

// ---- Pending orders ----

bool OrderHandler::ExecutePendingOrders() {
    if (!HasBallOrSetPiece()) pendingKick = {};
    if (!IsShotPending()) turningTime = 0;
    ExpireFirstTouch();
    if (stickDirection == kZero || HasStickTurnedFrom(lastPass.stickDirection)) lastPass.stickDirection = kZero;
    if (lastSwitch.controller != controller) lastSwitch = {controller, World::Get().clock.Time()};
    SwitchToDeflectedBall();
    SwitchFromOffscreen();
    TryStartMove();
    if (const auto* pass = std::get_if<PassOrder>(&pendingKick)) {
        if (!controller->CanPass()) return false;
        BeginPass(PassOrder(*pass));
        return true;
    }
    if (const auto* aimedShot = std::get_if<AimedShot>(&pendingKick)) {
        if (controller->CanShoot()) turningTime += World::Get().clock.DeltaTime();
        if (!CanStartShot()) return false;
        StartShot(AimedShot(*aimedShot));
        return true;
    }
    return false;
}

void OrderHandler::CancelAll() {
    pendingKick = {};
    firstTouch = {};
    pendingMove = {};
}

/// True if the footballer can shoot now. Before a shot, he turns in the direction of the stick for up to 0.4 s.
bool OrderHandler::CanStartShot() const {
    constexpr float kMaxTurningTime = 0.4f;
    return controller->CanStartShot() || (controller->CanShoot() && IsShotPending() && turningTime >= kMaxTurningTime);
}

/// True if the stick is pushed in a clearly different direction from `previous`.
bool OrderHandler::HasStickTurnedFrom(Vec3 previous) const {
    constexpr float kMinAngle = 45;
    return stickDirection != kZero && (previous == kZero || AngleBetween(stickDirection, previous) > kMinAngle);
}

/// Discards the pass or shot ordered for the receiver's first touch if no teammate gets the ball in time. A shot
/// ordered with the Shoot button is also discarded when an opponent touches the ball.
void OrderHandler::ExpireFirstTouch() {
    constexpr double kTimeout = 1.25;
    if (!firstTouch) return;
    const auto* shot = std::get_if<ShotOrder>(&firstTouch->order);
    if (shot && !shot->swipe && WasLastTouchedByOpponent()) return firstTouch.reset();
    const bool isStillValid = !IsBallLoose() || (shot && IsInShootingRange());
    const double now = World::Get().clock.Time();
    if (isStillValid && IsAwaitingBall()) firstTouch->time = now;
    if (now - firstTouch->time >= kTimeout) firstTouch = {};
}

void OrderHandler::OnBallOwnerChanged(BallOwner* owner) {
    if (owner) {
        isKickoff = false;
        if (owner->Type() != FieldObjectType::Goalkeeper) lastPass.isBackPass = false;
        const auto order = std::exchange(firstTouch, {});
        const bool isOurs = owner->ParentTeam() && owner->ParentTeam()->isPlayerControlled;
        if (order && isOurs && IsOpenPlay() && ControlledPlayer()) CarryOutFirstTouch(*order, *owner);
    }
    if (IsControllingFieldPlayer()) controller->LockOnBall(false);
}

/// Carries out a pass or shot that was ordered before the footballer received the ball. If the stick has been turned
/// since then, a pass goes in the new direction. A shot ordered with the Shoot button is ignored if the goal is too far
/// away.
void OrderHandler::CarryOutFirstTouch(const FirstTouch& order, const BallOwner& owner) {
    if (const auto* pass = std::get_if<PassOrder>(&order.order)) {
        pendingKick = pass->point || !HasStickTurnedFrom(pass->stickDirection)
                          ? *pass
                          : PassOrder{.power = pass->power, .stickDirection = stickDirection};
        return;
    }
    const auto& shot = std::get<ShotOrder>(order.order);
    if (owner.Type() == FieldObjectType::Goalkeeper) return;
    if (shot.swipe) {
        AimedShot aimedShot = ResolveSwipe(*shot.swipe, shot.power);
        if (aimedShot.swipe && shot.point) aimedShot.swipe->direction = Normalized(*shot.point - BallAtFootHeight());
        pendingKick = aimedShot;
    } else if (IsInShootingRange()) {
        pendingKick = AimedShot{.power = shot.power, .isFirstTouch = true};
    }
}

// ---- Tricks, sprints and dives ----

/// Starts a pending trick or slide as soon as the footballer is able to, for example when he has finished a turn.
void OrderHandler::TryStartMove() {
    constexpr double kTimeout = 0.4;
    if (!pendingMove) return;
    const bool isExpired = World::Get().clock.Time() - pendingMove->time > kTimeout;
    if (isExpired || pendingMove->performer != controller || ControlledPlayerHasBall() != pendingMove->isTrick)
        return pendingMove.reset();
    const bool isFree = pendingMove->isTrick     ? controller->CanSpecialMove()
                        : pendingMove->direction ? controller->CanSlide()
                                                 : CanSlide();
    if (!isFree) return;
    const PendingMove order = *std::exchange(pendingMove, {});
    order.isTrick ? ControlledPlayer()->SpecialMove() : BeginSlide(order.direction);
}

void OrderHandler::DoTrick() {
    if (controller->IsSpecialMove()) return;
    pendingMove = {.isTrick = true, .performer = controller, .time = World::Get().clock.Time()};
    TryStartMove();
}

void OrderHandler::SetSprinting(bool isSprinting) {
    if (IsControllingFieldPlayer()) controller->UpdateSprint(isSprinting);
}

void OrderHandler::Dive(bool toLeft) {
    auto* keeper = IsControllingGoalkeeper() ? dynamic_cast<IBrankarController*>(controller.Get()) : nullptr;
    if (!keeper) return;
    if (toLeft) {
        keeper->JumpLeft();
    } else {
        keeper->JumpRight();
    }
}

}  // namespace Corvane::KeldarFootball
