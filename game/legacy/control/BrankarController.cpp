/*
 * Decides how a legacy goalkeeper reacts to shots, to a ball nearby and to dive commands.
 * SetFocusPoint answers a predicted shot with a dive, a catch or a mistake, while UpdateAI handles
 * the ball between shots and stands back as long as a save or a focus point is active. Most
 * reactions end in PlaySave, which also keeps the dive clear of the goal frame.
 */
#include "game/legacy/control/BrankarController.h"

#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/GameBase.h"
#include "game/pitch/contracts/PitchLayers.h"
#include "game/pitch/goal/Branka.h"

namespace Corvane::KeldarFootball::Player::v1 {

namespace {
const ComponentRegistration<BrankarController> kBrankarController;
constexpr float kMaxGroundBallHeight = 1.35f;  // maximum height of the ball for picking it up from the ground
}  // namespace

void BrankarController::Describe(Engine::Type<BrankarController>& type) {
    type.Base<LegacyGoalkeeperController>();
    type.Action("PickFromGround", &BrankarController::PickFromGround);
    type.RequireActions({"JoggingTickStart", "JoggingTickEnd", "PassingBall", "ShootingDoneEvent", "PenaltyDoneEvent",
                         "Dummy", "PassHands", "ShootHands", "Zakrok", "PickFromGround"});
}

std::string_view ChooseCatchState(float height) {
    constexpr float kMaxStandingHeight = 4;
    // Each limit belongs to the higher state: 1.35 already gives "pick_default", and 4 gives
    // "pick_jump".
    return height < kMaxGroundBallHeight ? "pick_ground" : height < kMaxStandingHeight ? "pick_default" : "pick_jump";
}

// ---- Shots ----

void BrankarController::SetFocusPoint(const ShotPrediction& shot) {
    constexpr int kPenaltyHitChance = 25;  // in percent
    const GameBase* game = GameBase::Instance();
    const bool isPenalty = game && game->IsTakingPenalty();
    if (shot.isPrepare || completeUpdateBlock || IsWaitingForDiveInput() || IsSavePendingOrPlaying() || !Goal()) return;
    // A penalty gets a reaction even if it will miss, because the goalkeeper may still dive the
    // wrong way.
    if (!shot.isGoal && !isPenalty) return;
    focusPointRaw = shot.point;
    if (shot.cezBranu) {
        RemoveTarget();
        activity = Activity::SaveShot;
    }

    // At a penalty, a draw of 0 to 25 avoids the mistake and a higher one causes it. Elsewhere he
    // can only err in open play; the roll isn't even made at other times.
    const bool makesMistake =
        isPenalty ? GetWorld().random.Range(0, 100) > kPenaltyHitChance : IsOpenPlay() && RollForOpenPlayMistake();
    const bool toLeft = IsOnKeepersLeft(shot.point);
    if (!makesMistake && !shot.isGoal) return WatchShotGoWide(toLeft);
    const LegacySave* dive = FindSave(shot.point.y > Goal()->Height() / 2 ? "dive" : "dive_ground");
    // Shots within a quarter of the goal's width are caught on the feet, others need a dive. In a
    // goal 20 wide, a ball 3 to the side makes him step across, and one 7 to the side makes him
    // dive.
    const float quarterWidth = Goal()->Width() / 4, distance = std::abs(shot.point.z - Position().z);
    if (makesMistake) return PlaySave(dive, !toLeft, quarterWidth);
    if (distance > quarterWidth) return ScheduleSave(dive, toLeft, distance, shot);
    MovePlayerTo({Position().x, Position().y, shot.point.z}, false, false, {});
    ScheduleSave(FindSave(ChooseCatchState(shot.point.y)), toLeft, distance, shot);
}

/// Plays a save to one side. If the goalkeeper would collide with the goal frame, first turns him so that he dives
/// along the goal line.
void BrankarController::PlaySave(const LegacySave* save, bool toKeepersLeft, float sidewaysDistance) {
    constexpr float kMargin = 4;
    LegacyGoalkeeperController::PlaySave(save, toKeepersLeft, sidewaysDistance);
    const Vec3 side = GetObject().Right() * (toKeepersLeft ? -1.0f : 1.0f);
    Hit hit;
    const bool wouldHitNet = GetWorld().GetService<Physics>().Raycast(
        {Position() + kUp, side}, saveMotionScale + kMargin, Layers::Mask({PitchLayers::GoalFrame}), hit);
    if (wouldHitNet) SetRotation(Yaw(Goal()->Forward()));
    // Read after the possible turn, so that the motion follows the new facing direction.
    saveMotionAxis = GetObject().Right();
}

void BrankarController::GrabBall(float height) { PlaySave(FindSave(ChooseCatchState(height)), false, 0); }

// ---- Ball nearby ----

void BrankarController::UpdateAI() {
    // The lock check of the Brankar class includes this controller's own IsLocked, so a pending or
    // playing save also stops the movement below.
    if (completeUpdateBlock || IsPlayerControlled() || player->IsLocked() || HasFocusPoint()) return;
    if (HasFocus()) {
        FollowBall();
    } else if (IsIdleFull() && !HasBall() && IsOpenPlay()) {
        CheckBasePosition();
    }
}

void BrankarController::FollowBall() {
    constexpr float kNear = 3;
    BallController& ball = *BallController::Instance();
    if (!IsBallInOwnPenaltyArea()) return RemoveTarget();
    // The height is left out, so a high ball overhead counts as near, and TryWinBall decides
    // whether it is low enough.
    if (glm::distance(Flat(ball.Position()), Flat(Position())) < kNear) return TryWinBall(ball);
    MovePlayerTo(ball.Position(), false, false, {});
}

void BrankarController::TryWinBall(BallController& ball) {
    // A loose ball last owned by a teammate, as after a back-pass, is left alone.
    if (!ball.HasOwner() && IsTeamMate(ball.PreviousOwner())) return;
    StopCharacter();
    if (auto* opponent = dynamic_cast<SoccerPlayer*>(ball.Owner())) {
        player->SetTackleTarget(opponent);
        player->TacklePlayer(false, IsOnKeepersLeft(ball.Position()) ? 1 : 2);
    } else if (ball.Position().y < kMaxGroundBallHeight) {
        // A loose ball at 1.35 or higher starts no save; the goalkeeper has only stopped and tries
        // again on a later update.
        PlaySave(FindSave("pick_ground_stop"), false, 0);
    }
}

void BrankarController::PickFromGround() {
    constexpr float kReach = 5;
    BallController* ball = BallController::Instance();
    // The ball may have been taken since the animation began, so its owner is checked again at the
    // moment of the pick-up.
    if (!ball || ball->HasOwner() || !CanFollowBall()) return;
    if (glm::distance(ball->Position(), Position()) < kReach) player->GiveBall(ball, true);
}

// ---- Dives by the player ----

void BrankarController::StartManualDive(bool toScreenRight) {
    if (IsLocked() || HasBall()) return;
    const float stickTilt = std::abs(strafeDirection.x);
    // A tilt of 0.75 gives a distance of 4.5 and a full tilt 6, while 0.5 or less falls through to
    // the low dive. The screen side is passed as the keeper's left, which fits a goalkeeper facing
    // the camera.
    if (stickTilt > 0.5f) return PlaySave(FindSave("dive"), toScreenRight, 3 + 3 * Clamp01((stickTilt - 0.5f) * 2));
    PlaySave(FindSave("dive_ground"), toScreenRight, 5);
}

}  // namespace Corvane::KeldarFootball::Player::v1
