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

/// Whether the footballer has the ball. Also true for a goalkeeper who is about to take a goal kick.
bool HasBall(const SoccerPlayer& player) { return BallController::Instance()->Owner() == &player; }

/// A random point in the team's own half.
Vec3 RandomPointInOwnHalf(const Team& team) {
    constexpr float kMinX = 5, kMaxX = 30, kMaxZ = 30;
    Random& random = World::Get().random;
    const float x = random.Range(kMinX, kMaxX);
    return {x * OutwardSign(team.fieldSide), 0, random.Range(-kMaxZ, kMaxZ)};
}

}  // namespace

bool PlayFromGoal(SoccerPlayer& keeper, bool isGoalKick) {
    const Team& team = *keeper.ParentTeam();
    const TeamAIBase& ai = *team.TeamAI();
    SoccerPlayer* const nearTeammate = ai.KeeperShortPassReceiver(isGoalKick);
    SoccerPlayer* const receiver = nearTeammate ? nearTeammate : ai.KeeperLongPassReceiver(isGoalKick);
    if (nearTeammate && !isGoalKick) {
        keeper.RollBall(*nearTeammate);
        return false;
    }
    const Vec3 target = receiver ? receiver->Position() : RandomPointInOwnHalf(team);
    if (receiver) receiver->SetIsPasee(target);
    keeper.ShootBall(target, isGoalKick);
    return !nearTeammate;
}

Routine GoalkeeperKick::RunGoalKick(SoccerPlayer& keeper) {
    constexpr float kWipeDelay = 0.5f;
    const bool isHeld = BallController::Instance()->HasOwner();
    stage.StopPlaying();
    stage.BeginTransition(isHeld ? 0 : kWipeDelay);
    stage.PlayStopped.Raise(RestartType::GoalKick, *keeper.ParentTeam());

    co_await stage.UntilTransitionReaches(TransitionStage::Covered);
    PlaceGoalKick(keeper);
    co_await stage.UntilTransitionReaches(TransitionStage::Ended);
    co_await stage.AllowSetPiece();
    if (stage.IsControlled(keeper))
        co_return co_await stage.ShowWhereToTap();  // BrankarKickinFinish ends this goal kick
    co_await WaitBeforeKick(keeper);
    stage.setPiece = {};
    stage.StartPlaying();
    stage.PlayResumed.Raise();
    Kick(keeper, true);
}

void GoalkeeperKick::PlaceGoalKick(SoccerPlayer& keeper) {
    constexpr float kOpponentsLine = 0.28f;
    const Stadium& stadium = *Stadium::Instance();
    Team& team = *keeper.ParentTeam();
    Team& opponents = *stage.OtherTeam(&team);
    stage.PlaceBall(stadium.KickinPositionBall(team.fieldSide)->Position());
    stage.setPiece = {.kind = SetPiece::GoalKick,
                      .taker = &keeper,
                      .isForHumanTeam = team.isPlayerControlled,
                      .side = team.fieldSide};
    team.ResetAllPlayers();
    // This moves the player's team, on the left, back into its own half, because an AI team kicks soon. An AI team
    // starts further up the pitch, and moves back while the player aims.
    opponents.ResetAllPlayers(kOpponentsLine);
    BallController& ball = *BallController::Instance();
    ball.UpdateOwnership(&keeper);
    if (auto* controller = dynamic_cast<IBrankarController*>(keeper.Controller())) controller->KickinFromGround();
    if (const Object* spot = stadium.KickinPositionGoalie(team.fieldSide)) {
        keeper.PlaceOnGround(spot->Position());
        keeper.SetAngle(spot->Heading());
    }
    for (Team* each : {&team, &opponents}) each->LookAt(Flat(ball.Position()), true);
    if (team.isPlayerControlled && !keeper.isDummy) {
        AimGoalKick(keeper);
    } else {
        stage.SwitchVirtualCamera(Core::VirtualCameraMatchForceCut);
    }
    stage.NotifyPlayersPlaced(GameState::BrankarKickIn);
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
    stage.SwitchToKickCamera(isLeft ? Core::VirtualCamera_5kaLeft : Core::VirtualCamera_5kaRight, ball, heading);
}

void GoalkeeperKick::FollowGoalKick() {
    const BallController& ball = *BallController::Instance();
    SoccerPlayer* receiver = stage.TeamA().GetClosestPlayer(ball.Target(), stage.controlledPlayer);
    if (!receiver) return;
    stage.SwitchControlledPlayer(receiver);
    receiver->Controller()->LockOnBall(true);
    receiver->MovePlayerTo(ball.Target(), true);
}

/// Waits until the player has kicked the ball or, if the player doesn't control the goalkeeper, makes the goalkeeper
/// kick it after a pause.
Routine GoalkeeperKick::RunKickFromHands(SoccerPlayer& keeper) {
    if (stage.IsControlled(keeper)) {
        co_await Until{[&keeper] { return !HasBall(keeper); }};
    } else {
        co_await WaitBeforeKick(keeper);
        if (HasBall(keeper)) Kick(keeper, false);
    }
    stage.phase = MatchStage::Phase::Play;
}

/// Waits before the goalkeeper kicks the ball, one second in AI teams and four seconds in the player's team. A tap ends
/// the wait. If an AI goalkeeper has the ball, this must be a tap on the pitch, because the player may already use the
/// controls. Also ends early if the goalkeeper loses the ball.
Routine GoalkeeperKick::WaitBeforeKick(SoccerPlayer& keeper) {
    constexpr float kTimeout = 1, kHumanTimeout = 4;
    const bool isInHumanTeam = keeper.ParentTeam()->isPlayerControlled && !keeper.isDummy;
    const auto isTapped = [&] {
        return isInHumanTeam ? stage.IsContinuePressed() : stage.Controls().FindNewTouchTarget() == TouchTarget::Pitch;
    };
    stage.phase = MatchStage::Phase::GoalkeeperHolding;
    stage.isWaitingForTap = true;
    float heldTime = 0;
    while (HasBall(keeper)) {
        co_await NextFrame();
        if (!keeper.Controller()->IsReady() || keeper.IsLocked()) continue;
        heldTime += stage.DeltaTime();
        if (heldTime >= (isInHumanTeam ? kHumanTimeout : kTimeout) || isTapped()) break;
    }
    stage.isWaitingForTap = false;
    stage.phase = MatchStage::Phase::Play;
}

void GoalkeeperKick::Kick(SoccerPlayer& keeper, bool isGoalKick) {
    stage.lastAttack.OnPlayResumed(stage.Clock().ShouldFinish());
    const bool isLongBall = PlayFromGoal(keeper, isGoalKick);
    stage.SetWasGK_KickIn(isLongBall);
    if (!isLongBall) return;
    stage.SwitchVirtualCamera(stage.TeamA().fieldSide == FieldSide::Right ? Core::VirtualCamera_GK_KickOff_Left
                                                                          : Core::VirtualCamera_GK_KickOff_Right);
}

}  // namespace Corvane::KeldarFootball
