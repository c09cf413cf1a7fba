// What GoalKeeperController does with the ball in his hands or at his feet, and how the human dives for a penalty.

#include "game/control/keeper/GoalKeeperController.h"
#include "game/pitch/ball/BallController.h"

namespace Corvane::KeldarFootball::Player::v3 {

// ---- Holding it ----

void GoalKeeperController::ChangeBallAnchor(bool inHands) {
    if (!HasBall()) return;
    PlayerController::ChangeBallAnchor(inHands);
    post.Hold(inHands, inHandsTimeout);
}

void GoalKeeperController::GiveBall(bool has, bool inHands) {
    PlayerController::GiveBall(has, inHands);
    if (!has) post.LetGo();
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
