#include "game/match/director/interruptions/GoalkeeperKick.h"

#include "game/control/touch/PlayerInputManager.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/IBrankarController.h"
#include "game/pitch/contracts/TeamAIBase.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/stadium/Stadium.h"

namespace Corvane::KeldarFootball {

namespace {

/// Also true for a goalkeeper before a goal kick, when the ball lies on the grass.
bool HasBall(const SoccerPlayer& player) { return BallController::Instance()->Owner() == &player; }

/// A random point in the team's own half.
Vec3 AnyPlaceUpfield(const Team& team) {
    constexpr float kNearest = 5, kFarthest = 30, kAside = 30;
    Random& random = World::Get().random;
    const float x = random.Range(kNearest, kFarthest);
    return {x * Outward(team.fieldSide), 0, random.Range(-kAside, kAside)};
}

}  // namespace

bool PlayFromGoal(SoccerPlayer& keeper, bool isGoalKick) {
    const Team& team = *keeper.ParentTeam();
    const TeamAIBase& ai = *team.TeamAI();
    SoccerPlayer* const near = ai.TeammateNearKeeper();
    SoccerPlayer* const mate = near ? near : ai.TeammateFarFromKeeper();
    if (near && !isGoalKick) {
        keeper.RollBall(*near);
        return false;
    }
    const Vec3 target = mate ? mate->Position() : AnyPlaceUpfield(team);
    if (mate) mate->SetIsPasee(target);
    keeper.ShootBall(target, isGoalKick);
    return !near;
}

Routine GoalkeeperKick::GoalKick(SoccerPlayer& keeper) {
    constexpr float kPause = 0.5f;
    const bool isHeld = BallController::Instance()->HasOwner();
    stage.StopPlay();
    stage.BeginWipe(isHeld ? 0 : kPause);
    stage.Stopped.Raise(Restart::GoalKick, *keeper.ParentTeam());

    co_await stage.UntilWipe(Wipe::Covered);
    PlaceGoalKick(keeper);
    co_await stage.UntilWipe(Wipe::Ended);
    stage.setPiece.canBeTaken = true;
    if (stage.IsControlled(keeper)) co_return;  // BrankarKickinFinish ends this goal kick
    co_await WaitBeforeKick(keeper);
    stage.setPiece = {};
    stage.StartPlaying();
    stage.Resumed.Raise();
    Kick(keeper, true);
}

void GoalkeeperKick::PlaceGoalKick(SoccerPlayer& keeper) {
    constexpr float kOthersLine = 0.28f;
    const Stadium& stadium = *Stadium::Instance();
    Team& team = *keeper.ParentTeam();
    Team& others = *stage.OtherTeam(&team);
    stage.PutBall(stadium.KickinPositionBall(team.fieldSide)->Position());
    stage.setPiece = {.kind = SetPiece::GoalKick,
                      .taker = &keeper,
                      .isForHumanTeam = team.isPlayerControlled,
                      .side = team.fieldSide};
    team.ResetAllPlayers();
    others.ResetAllPlayers(others.fieldSide == FieldSide::Left ? 1 - kOthersLine : kOthersLine);
    BallController& ball = *BallController::Instance();
    ball.UpdateOwnership(&keeper);
    if (auto* controller = dynamic_cast<IBrankarController*>(keeper.Controller())) controller->KickinFromGround();
    if (const Object* place = stadium.KickinPositionGoalie(team.fieldSide)) {
        keeper.PutOnGrass(place->Position());
        keeper.SetAngle(place->Heading());
    }
    for (Team* each : {&team, &others}) each->LookAt(Flat(ball.Position()), true);
    if (team.isPlayerControlled && !keeper.isDummy) {
        AimGoalKick(keeper);
    } else {
        stage.SwitchVirtualCamera(Core::VirtualCameraMatchForceCut);
    }
    stage.NotifyPlaced(GameState::BrankarKickIn);
}

void GoalkeeperKick::AimGoalKick(SoccerPlayer& keeper) {
    const bool isLeft = keeper.ParentTeam()->fieldSide == FieldSide::Left;
    const float heading = isLeft ? 90.0f : -90.0f;
    const Vec3 ball = BallController::Instance()->Position();
    stage.StartAiming(ball, heading);
    stage.ToggleBrankaEnabled(isLeft, false);
    stage.Controls().Show();
    stage.ToggleTimer(false);
    stage.SwitchState(GameState::BrankarKickIn);
    stage.FilmKick(isLeft ? Core::VirtualCamera_5kaLeft : Core::VirtualCamera_5kaRight, ball, heading);
}

void GoalkeeperKick::FollowGoalKick() {
    const BallController& ball = *BallController::Instance();
    SoccerPlayer* receiver = stage.TeamA().GetClosestPlayer(ball.Target(), stage.controlledPlayer);
    if (!receiver) return;
    stage.SwitchControlledPlayer(receiver);
    receiver->Controller()->LockOnBall(true);
    receiver->MovePlayerTo(ball.Target(), true);
}

/// A goalkeeper controlled by the player kicks when the player wants. Any other looks up first.
Routine GoalkeeperKick::FromHands(SoccerPlayer& keeper) {
    if (stage.IsControlled(keeper)) {
        co_await Until{[&keeper] { return !HasBall(keeper); }};
    } else {
        co_await WaitBeforeKick(keeper);
        if (HasBall(keeper)) Kick(keeper, false);
    }
    stage.phase = MatchStage::Phase::Play;
}

/// The pause before a goalkeeper's kick: one second, or up to four in the player's team, where a tap ends it. It also
/// ends when he loses the ball.
Routine GoalkeeperKick::WaitBeforeKick(SoccerPlayer& keeper) {
    constexpr float kTimeout = 1, kHumanTimeout = 4;
    const bool isHumans = keeper.ParentTeam()->isPlayerControlled && !keeper.isDummy;
    stage.phase = MatchStage::Phase::KeeperHolds;
    stage.isWaitingForTap = true;
    float held = 0;
    while (HasBall(keeper)) {
        co_await NextFrame();
        if (!keeper.Controller()->IsReady() || keeper.IsLocked()) continue;
        held += stage.Delta();
        if (held >= (isHumans ? kHumanTimeout : kTimeout) || (isHumans && stage.IsContinuePressed())) break;
    }
    stage.isWaitingForTap = false;
    stage.phase = MatchStage::Phase::Play;
}

void GoalkeeperKick::Kick(SoccerPlayer& keeper, bool isGoalKick) {
    stage.lastAttack.Begin(stage.Clock().ShouldFinish());
    const bool isFar = PlayFromGoal(keeper, isGoalKick);
    stage.SetWasGK_KickIn(isFar);
    if (!isFar) return;
    stage.SwitchVirtualCamera(stage.TeamA().fieldSide == FieldSide::Right ? Core::VirtualCamera_GK_KickOff_Left
                                                                          : Core::VirtualCamera_GK_KickOff_Right);
}

}  // namespace Corvane::KeldarFootball
