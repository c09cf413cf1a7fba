#include "game/training/minigames/ShotGame.h"

#include "game/control/widgets/PlayerSelector.h"
#include "game/control/widgets/PowerBooster.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/marks/PenaltyArrow.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

namespace {
constexpr FieldSide kSide = FieldSide::Right;
}

void ShotGame::Describe(Type<ShotGame>& type) {
    type.Base<MiniGame>();
    type.Base<FreeKickSpot>();
}

void ShotGame::Init(const PratciseDefinition& level) {
    MiniGame::Init(level);
    losesAll = false;
    PrepareKicks();
    players = {&CreateFootballer(*teamA, 1)};
    teamA->SetPlayers(std::array{players[0].Get()});
    Controls().SetTeams(teamA, teamB);
    const bool isSwipe = Controls().IsSwipe();
    if (rules.clampsSwipes) Controls().SetSwipeClampType(SwipeClampType::DownUp);
    BallMovement& ball = *Ball().Movement();
    if (rules.refDistances) ball.SetShootTargetRefDistances(rules.refDistances->x, rules.refDistances->y);
    if (isSwipe) {
        if (rules.swipeRefDistances) {
            ball.SetShootTargetRefDistances(rules.swipeRefDistances->x, rules.swipeRefDistances->y);
        }
        if (rules.swipeGoalHeights) ball.SetRefGoalHeights(rules.swipeGoalHeights->x, rules.swipeGoalHeights->y);
        if (rules.minShotAngles) ball.SetMinShotAngles(rules.minShotAngles->x, rules.minShotAngles->y);
        if (rules.anglePower) ball.SetShotAnglePowerMod(*rules.anglePower);
        if (rules.forceBySwipeTime) ball.SetForceDecBySwipeTime(*rules.forceBySwipeTime);
    }
    if (ShootsFromPenaltySpot()) {
        Controls().SetShootMaxPower(rules.spotPower);
        Stadium::Instance()->GetBranka(kSide)->SetPenaltyNotify(false);
    }
    if (rules.elevation) Host().penaltyArrow->SetConstraintsY(rules.elevation->x, rules.elevation->y);
    constexpr Vec2 kBelow{0, -400};
    ExplainGame(isSwipe ? kBelow : Host().bubble->PointAt(*Control("Shoot")));
}

ControlLayout ShotGame::Layout() const {
    return {.shoot = true, .move = rules.movesWithSwipes || !Controls().IsSwipe(), .trick = true, .swipeSlide = true};
}

void ShotGame::BeginShot() {
    ballShot = false;
    Host().canShoot = true;
    PutBall(ballPosition->Position());
    BeginAim(Kicker(), Layout());
    if (ShootsFromPenaltySpot()) {
        const Vec3 spot = Stadium::Instance()->BallPenaltyPoint(kSide)->Position();
        Host().SetMode(PratciseGameMode::PenaltyAttacking);
        Controls().SwitchByState(GameState::PenaltyAttacking, false, false);
        Controls().SetupControls(Layout());
        PutBall(spot);
        Place(Kicker(), *Stadium::Instance()->PlayerPenaltyPoint(kSide));
        Ball().UpdateOwnership(&Kicker(), true);
        Eye().LookAlongKick(Core::CameraModePenaltyAway, spot, 90);
    }
    if (rules.swipeLengths) {
        const Vec3 from = Kicker().Position(), ahead = Kicker().Forward();
        Controls().UpdateSwipeShotViewportDistances(from, from + ahead * rules.swipeLengths->x,
                                                    from + ahead * rules.swipeLengths->y);
    }
    Host().playerSelector->SetAnchor(nullptr);  // it would hide the arrow
    ShowArrow(rules.firstElevation, rules.yaw);
}

void ShotGame::Next() {
    if (rules.followsBall) EndAim({.move = true, .trick = true, .swipeSlide = true});
    Host().canShoot = false;
    Host().penaltyArrow->Hide();
}

/// A shot that left in time counts as in time.
void ShotGame::Success(bool checkpoint) {
    const float used = timer;
    if (IsTime()) timer = std::min(timer, timeLimit);
    MiniGame::Success(checkpoint);
    timer = used;
}

bool ShotGame::HasJustShot() { return Ball().IsMoving() && !std::exchange(ballShot, true); }

void ShotGame::Stop(bool /*isSuccess*/) { teamA->StopAllPlayers(false, true); }

}  // namespace Corvane::KeldarFootball
