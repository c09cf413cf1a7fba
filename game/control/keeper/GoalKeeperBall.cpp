// What GoalKeeperController does with the ball in his hands or at his feet, and how the human dives for a penalty.

#include "game/control/keeper/GoalKeeperController.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::Player::v3 {

// ---- Holding it ----

void GoalKeeperController::ChangeBallAnchor(bool inHands) {
    if (!HasBall()) return;
    PlayerController::ChangeBallAnchor(inHands);
    ballIsInHands = inHands;
    MatchRules* match = MatchRules::Instance();
    if (!inHands || !IsHuman() || !match || match->gameState == GameState::PenaltyDefending) return;
    inHandsTime = inHandsTimeout;
    match->ToggleTimer(true);
    match->UpdateBrankarTimer(int(std::ceil(inHandsTime)));
}

void GoalKeeperController::GiveBall(bool has, bool inHands) {
    PlayerController::GiveBall(has, inHands);
    if (has) return;
    ballIsInHands = false;
    if (MatchRules* match = MatchRules::Instance()) match->ToggleTimer(false);
}

/// The human may not hold it for ever. His time runs while he could do something else.
void GoalKeeperController::CountDown() {
    MatchRules* match = MatchRules::Instance();
    if (!ballIsInHands || !IsHuman() || !match || !match->IsTimerActive()) return;
    if (!CurrentSave() && player->CanPass()) inHandsTime -= Delta();
    match->UpdateBrankarTimer(int(std::ceil(std::max(inHandsTime, 0.0f))));
    if (inHandsTime >= 0) return;
    ForceBrankarHandShoot();
    match->ToggleTimer(false);
}

void GoalKeeperController::ForceBrankarHandShoot() {
    const Team* team = player->ParentTeam();
    const bool isLeft = !team || team->fieldSide == FieldSide::Left;
    const float distance = 20 + GetWorld().random.Range(-10.0f, 10.0f);
    player->SetAngle(isLeft ? 90 : -90);
    player->SetShotPower(0.75f);
    player->ShootBall({isLeft ? -distance : distance, 0, 0}, false);
    MatchRules::Instance()->SetWasGK_KickIn(true);
    ballIsInHands = false;
}

// ---- Sending it away ----

void GoalKeeperController::ShootBall(Vec3 target, bool fromGround) {
    if (player->isDummy) return fromGround ? PenaltyDoneEvent() : void();
    if (fromGround) return CornerAnim();
    LookAt(target);
    ChangeBallAnchor(false);
    StartAction("shootFromHands");
}

void GoalKeeperController::PassHands() {
    isPassing = false;
    player->FinishPassing();
}
void GoalKeeperController::ShootHands() { player->ShootFinished(false, std::exchange(isPassing, false)); }
void GoalKeeperController::PenaltyDoneEvent() { player->ShootFinished(true, false); }

// ---- Dives ----

void GoalKeeperController::DiveTo(ProceduralEventType side) {
    if (CurrentSave() || pendingJump || HasPenaltyJumpHint() || penalty == Penalty::None) return;
    penaltyJumpHint = side;
    if (penalty != Penalty::Kicked || !Goal()) return;
    const float time = BallController::Instance()->Movement()->TimeToReach(focusPointRaw, true);
    FallbackJump(focusPointRaw, time, side == ProceduralEventType::Left, false);
}

}  // namespace Corvane::KeldarFootball::Player::v3
