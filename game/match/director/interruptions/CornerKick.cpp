#include "game/match/director/interruptions/CornerKick.h"

#include "game/control/touch/PlayerInputManager.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/stadium/Stadium.h"

namespace Corvane::KeldarFootball {

Routine CornerKick::Run(Team& team, FieldSide side, StadiumCornerSide corner) {
    stage.Stats().Corner(team.teamSide);
    stage.SwitchState(GameState::Corner);
    stage.StopPlaying();
    stage.ReleaseBall();
    SoccerPlayer& taker = *team.GetCornerKickShooter();
    stage.Controls().LockJoystick(true);
    stage.BeginTransitionAfter({.state = GameState::Corner, .side = side, .corner = corner});
    stage.PlayStopped.Raise(RestartType::Corner, team);

    co_await stage.UntilTransitionReaches(TransitionStage::AlmostCovered);
    taker.StopAll();
    for (const Team* each : stage.Teams()) each->Brankar()->StopAll();
    co_await stage.UntilTransitionReaches(TransitionStage::Covered);
    PlacePlayers(taker, side, corner);
    co_await stage.UntilTransitionReaches(TransitionStage::Ended);
    co_await stage.AllowSetPiece();
    if (stage.setPiece.isForHumanTeam) co_return co_await stage.ShowWhereToTap();  // CornerKickStart ends this corner
    stage.RunDuringInterruption(KeepPlayerFromBall());
    co_await Seconds(Core::AICornerTimeout);
    taker.CornerShootAI();
}

/// Keeps the footballer controlled by the player away from the ball during an opponent's corner. Otherwise, the ball
/// could bounce off him and go out again.
Routine CornerKick::KeepPlayerFromBall() {
    constexpr float kMinDistance = 17;
    const Vec3 spot = Flat(BallController::Instance()->Position());
    while (stage.setPiece) {
        const Vec3 position = stage.controlledPlayer ? stage.controlledPlayer->Position() : kZero,
                   offset = Flat(position) - spot;
        if (glm::length(offset) < kMinDistance) {
            stage.controlledPlayer->SetPosition(spot + Normalized(offset) * kMinDistance + kUp * position.y);
        }
        co_await NextFrame();
    }
}

void CornerKick::PlacePlayers(SoccerPlayer& taker, FieldSide side, StadiumCornerSide cornerSide) {
    const Stadium& stadium = *Stadium::Instance();
    const StadiumCorner& corner = *stadium.Corner(side, cornerSide);
    const Vec3 spot = corner.BallPosition()->Position();
    Team& defender = stage.TeamDefending(side);
    Team& attacker = *stage.OtherTeam(&defender);
    stage.PlaceBall(spot);
    for (const Team* team : {&attacker, &defender}) team->Brankar()->Controller()->ResetPosition();
    defender.ApplyCornerFormation(stadium.DefenseCornerFormation(), spot, false, side, cornerSide);
    attacker.ApplyCornerFormation(stadium.AttackCornerFormation(), spot, true, side, cornerSide);
    defender.Brankar()->Controller()->LookAt(spot);

    BallController::Instance()->UpdateOwnership(&taker);
    taker.PlaceOnGround(corner.PlayerPosition()->Position());
    taker.SetAngle(corner.PlayerPosition()->Heading());
    stage.setPiece = {.kind = SetPiece::Corner,
                      .taker = &taker,
                      .isForHumanTeam = attacker.isPlayerControlled,
                      .side = side,
                      .corner = cornerSide};
    SwitchCamera(spot, taker.GetObject().Heading());
    if (stage.setPiece.isForHumanTeam) {
        stage.StartAiming(spot, taker.GetObject().Heading());
    } else {
        stage.SetOpponentMarkerTarget(&taker);
        stage.SwitchControlledPlayer(defender.GetClosestPlayer(spot));
        stage.Controls().SwitchByState();
    }
    stage.NotifyPlayersPlaced(GameState::Match);
}

void CornerKick::SwitchCamera(Vec3 spot, float heading) {
    const bool isRight = stage.setPiece.side == FieldSide::Right;
    const int camera = stage.setPiece.corner == StadiumCornerSide::Top
                           ? (isRight ? Core::VirtualCamera_CornerTopRight : Core::VirtualCamera_CornerTopLeft)
                           : (isRight ? Core::VirtualCamera_CornerBottomRight : Core::VirtualCamera_CornerBottomLeft);
    stage.SwitchToKickCamera(camera, spot, heading);
}

}  // namespace Corvane::KeldarFootball
