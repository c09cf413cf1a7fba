#include "game/training/minigames/ShotGame.h"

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
constexpr FieldSide kGoalSide = FieldSide::Right;
}

void ShotGame::Describe(Type<ShotGame>& type) {
    type.Base<MiniGame>();
    type.Base<FreeKickSpot>();
}

void ShotGame::Init(const PratciseDefinition& level) {
    MiniGame::Init(level);
    failureClearsStars = false;
    Host().ShowPlayerArrow(false);
    players = {&CreateFootballer(*teamA, 1)};
    teamA->SetPlayers(std::array{players[0].Get()});
    Controls().SetTeams(teamA, teamB);
    const bool isSwipe = Controls().IsSwipe();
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
        Stadium::Instance()->GetBranka(kGoalSide)->SetPenaltyNotify(false);
    }
    ExplainKick();
}

ControlLayout ShotGame::Layout() const { return {.shoot = true, .move = !Controls().IsSwipe()}; }

AimRange ShotGame::Range() const {
    AimRange range = kRange;
    if (rules.elevation) {
        range.lowest.y = rules.elevation->x;
        range.highest.y = rules.elevation->y;
    }
    range.elevation = rules.firstElevation;
    if (rules.clampsSwipes) range.swipes = SwipeClampType::DownUp;
    return range;
}

void ShotGame::BeginShot() {
    ballShot = false;
    Host().canShoot = true;
    PutBall(ballPosition->Position());
    BeginAim(Kicker(), Layout(), Range(), rules.heading);
    if (ShootsFromPenaltySpot()) {
        const Vec3 spot = Stadium::Instance()->BallPenaltyPoint(kGoalSide)->Position();
        Host().setPiece.kind = SetPiece::Penalty;
        PutBall(spot);
        Place(Kicker(), *Stadium::Instance()->PlayerPenaltyPoint(kGoalSide));
        Ball().UpdateOwnership(&Kicker());
        FollowCamera().LookAlongKick(Core::CameraModePenaltyAway, spot, 90);
    }
    ScaleSwipes();
    if (!rules.isFreeKick) Host().powerBooster->SetMode({.kind = SetPiece::Penalty}, Controls().IsSwipe());
    Controls().SpendPresses(true);  // so that the shoot button works even if it is still held from before
}

/// Sets the required swipe lengths. A free kick swiped from the ball to the crossbar flies over the wall to the
/// crossbar.
void ShotGame::ScaleSwipes() {
    if (rules.swipeLengths) {
        const Vec3 from = Kicker().Position(), ahead = Kicker().Forward();
        Controls().UpdateSwipeShotViewportDistances(from, from + ahead * rules.swipeLengths->x,
                                                    from + ahead * rules.swipeLengths->y);
    } else if (rules.isFreeKick) {
        MeasureSwipesTo(*Stadium::Instance()->GetBranka(kGoalSide));
    }
}

void ShotGame::Next() {
    if (rules.followsBall) EndAim({.move = true});
    Host().canShoot = false;
    Host().penaltyArrow->Hide();
}

/// A shot taken in time counts, even if it hits later.
void ShotGame::Success(bool checkpoint) {
    const float elapsedTime = timer;
    if (IsTime()) timer = std::min(timer, timeLimit);
    MiniGame::Success(checkpoint);
    timer = elapsedTime;
}

bool ShotGame::DetectShot() { return Ball().IsMoving() && !std::exchange(ballShot, true); }

void ShotGame::OnEnded(bool /*isSuccess*/) { teamA->StopAllPlayers(); }

}  // namespace Corvane::KeldarFootball
