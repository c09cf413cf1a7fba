// Corners and penalties of a Game, and how the human aims.

#include "game/control/touch/SetPieceAiming.h"
#include "game/control/widgets/PlayerSelector.h"
#include "game/control/widgets/PowerBooster.h"
#include "game/match/director/Game.h"
#include "game/match/director/TransitionScreen.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/marks/PenaltyArrow.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

// ---- Corners ----

void Game::EnterCorner() {
    constexpr float kSignalTime = 2;
    StopPlay();
    LetGoOfBall();
    Team& team = *OtherTeam(&TeamOn(standardFieldSide));
    standardTaker = team.GetCornerKickShooter();
    ovladanie->LockJoystick(true);
    const bool isSignalled = Whistle({.state = GameState::Corner, .side = standardFieldSide, .corner = cornerSide});
    StartWipe(isSignalled ? kSignalTime : 0, &Game::PlaceCorner, &Game::CornerReady, &Game::StopCornerTaker);
    Stopped.Raise(Restart::Corner, team);
}

void Game::StopCornerTaker() {
    if (standardTaker) standardTaker->StopAll(true);
    for (const Team* team : {teamA.Get(), teamB.Get()}) team->Brankar()->StopAll(true);
}

void Game::PlaceCorner() {
    const Stadium& stadium = *Stadium::Instance();
    const StadiumCorner& corner = *stadium.Corner(standardFieldSide, cornerSide);
    const Vec3 spot = corner.BallPosition()->Position();
    Team& defender = TeamOn(standardFieldSide);
    Team& attacker = *OtherTeam(&defender);
    PutBall(spot);
    for (const Team* team : {&attacker, &defender}) team->Brankar()->Controller()->ResetPosition(true);
    defender.ApplyCornerFormation(stadium.DefenseCornerFormation(), spot, false, standardFieldSide, cornerSide);
    attacker.ApplyCornerFormation(stadium.AttackCornerFormation(), spot, true, standardFieldSide, cornerSide);
    defender.Brankar()->Controller()->LookAt(spot);

    SoccerPlayer& taker = *standardTaker;
    BallController::Instance()->UpdateOwnership(&taker, true);
    taker.SetPosition(corner.PlayerPosition()->Position(), true);
    taker.SetAngle(corner.PlayerPosition()->Heading());
    FilmCorner(spot, taker.GetObject().Heading());
    setPiece = {.kind = SetPiece::Corner,
                .taker = &taker,
                .isHumans = attacker.isPlayerControlled,
                .side = standardFieldSide,
                .corner = cornerSide};
    if (setPiece.isHumans) {
        StageSetPiece(spot, taker.GetObject().Heading());
    } else {
        enemyPlayerSelector->SetAnchor(taker.Controller()->selectorTransform);
        SwitchControlledPlayer(defender.GetClosestPlayer(spot), true, false);
        ovladanie->SwitchByState();
    }
    PlacedAs(GameState::Match);
}

void Game::FilmCorner(Vec3 spot, float heading) {
    const bool isRight = standardFieldSide == FieldSide::Right;
    const int camera = cornerSide == StadiumCornerSide::Top
                           ? (isRight ? Core::VirtualCamera_CornerTopRight : Core::VirtualCamera_CornerTopLeft)
                           : (isRight ? Core::VirtualCamera_CornerBottomRight : Core::VirtualCamera_CornerBottomLeft);
    FilmKick(camera, spot, heading);
}

void Game::CornerReady() {
    setPiece.mayBeTaken = true;
    if (!standardTaker->ParentTeam()->isPlayerControlled) AwaitComputer();
}

void Game::UpdateGameStateCorner() {
    if (!ComputerIsReady(Core::AICornerTimeout)) return;
    waitingForAI = false;
    standardTaker->CornerShootAI();
}

void Game::CornerKickStart() { StopStandard(); }

// ---- Penalties ----

void Game::PlacePenalty() {
    if (std::exchange(wasFirstShootoutTransition, true)) NextTaker();
    isGoal = goalkeeperHasBall = waitForGoalkeeper = isPenaltyJudged = false;
    ballMovementCheckTimer = autoTapTimer = 0;
    const Vec3 spot = Stadium::Instance()->BallPenaltyPoint(standardFieldSide)->Position();
    PutBall(spot);
    for (Team* team : {teamA.Get(), teamB.Get()}) {
        team->ResetAllPlayers(true, 0.5f);
        team->PenaltyPosition(standardFieldSide, false);
        team->LookAt(Flat(spot), true);
    }
    SetupPenalty(*standardTaker);
    PlacedAs(gameState);
    TeachPenalty();
}

/// The sides kick in turn.
void Game::NextTaker() {
    SoccerPlayer& former = *standardTaker;
    former.Controller()->Celebrate(false, false);
    former.Controller()->Cry(false, true);
    former.ResetShotPowerLerp();
    Team& next = *OtherTeam(former.ParentTeam());
    standardTaker = next.GetPenaltyShooter();
    standardTaker->SetShotPowerLerp(0, kPenaltyPower);
    gameState = IsHuman(standardTaker) ? GameState::PenaltyAttacking : GameState::PenaltyDefending;
    StateEntered();
}

void Game::SetupPenalty(SoccerPlayer& taker) {
    const Stadium& stadium = *Stadium::Instance();
    const Vec3 ball = BallController::Instance()->Position();
    const Object& place = *stadium.PlayerPenaltyPoint(standardFieldSide);
    BallController::Instance()->UpdateOwnership(&taker, true);
    taker.SetPosition(place.Position(), true);
    taker.SetAngle(place.Heading());
    FilmKick(standardFieldSide == FieldSide::Right ? Core::VirtualCamera_PenaltyRight : Core::VirtualCamera_PenaltyLeft,
             ball, place.Heading());
    ovladanie->Show();
    setPiece = {.kind = SetPiece::Penalty, .taker = &taker, .isHumans = IsHuman(&taker), .side = standardFieldSide};
    if (setPiece.isHumans) {
        StageSetPiece(ball, place.Heading());
        ovladanie->SetupControls({.shoot = true, .move = !ovladanie->IsSwipe(), .swipeSlide = true});
    } else {
        const bool canDive = !teamA->Brankar()->isDummy;
        ovladanie->SwitchByState();
        ovladanie->SetupControls({.jumpLeft = canDive, .jumpRight = canDive, .swipeSlide = canDive});
        ovladanie->ResetSwipeClampType();
        penaltyArrow->Hide();
        SwitchControlledPlayer(teamA->Brankar(), true, false);
    }
    if (controlledPlayer) controlledPlayer->Controller()->EnableArrow(false);
}

void Game::PenaltyReady() {
    setPiece.mayBeTaken = true;
    if (!IsHuman(standardTaker)) AwaitComputer();
}

void Game::PenaltyShotStart(bool attacking) {
    setPiece.mayBeTaken = false;
    if (!attacking) return;
    penaltyArrow->Hide();
    if (IsPenalty()) ovladanie->Hide();
}

void Game::UpdateGameStatePenalty() {
    constexpr float kDeadAfter = 0.25f, kGoesOnAfter = 3;
    if (isTeaching) {
        if (PressedToGoOn()) TaughtPenalty();
        return;
    }
    if (isHandUp && PressedToGoOn()) SetPratciseShootoutTutorialHand(false, false);  // he dives
    const BallController& ball = *BallController::Instance();
    const bool isDead = ball.IsMoving() && !isPenaltyJudged && !HasTransition() && !BallMovementCheck();
    ballMovementCheckTimer = isDead ? ballMovementCheckTimer + Delta() : 0;
    if (ballMovementCheckTimer > kDeadAfter) return PenaltyMissed();
    if (waitForGoalkeeper) {
        if (GoalKeeperIsReady()) ShootoutNext();
    } else if (isGoal && isWaitingForTap) {
        autoTapTimer += Delta();
        if (autoTapTimer >= kGoesOnAfter || PressedToGoOn()) TapShootoutNext();
    } else if (ComputerIsReady(Core::AIPenaltyTimeout)) {
        waitingForAI = false;
        standardTaker->ShootBall();
    }
}

/// False once the ball comes back, slowly or from afar: it will not go in any more.
bool Game::BallMovementCheck() const {
    constexpr float kSlow = 4;
    const BallController& ball = *BallController::Instance();
    const Branka* goal = Stadium::Instance()->GetBranka(standardFieldSide);
    const Vec3 way = goal->GetObject().Position() - ball.Position();
    const Vec3 velocity = ball.Movement()->Velocity();
    if (glm::dot(velocity, way) >= 0) return true;
    return glm::length(way) <= goal->Width() && glm::length(velocity) >= kSlow;
}

}  // namespace Corvane::KeldarFootball
