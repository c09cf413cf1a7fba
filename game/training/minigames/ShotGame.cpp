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
    type.Base<FreeKickAiming>();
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
    if (rules.referenceDistances)
        ball.SetShootTargetRefDistances(rules.referenceDistances->x, rules.referenceDistances->y);
    if (isSwipe) {
        if (rules.swipeReferenceDistances) {
            ball.SetShootTargetRefDistances(rules.swipeReferenceDistances->x, rules.swipeReferenceDistances->y);
        }
        if (rules.swipeGoalHeights) ball.SetRefGoalHeights(rules.swipeGoalHeights->x, rules.swipeGoalHeights->y);
        if (rules.minShotAngles) ball.SetMinShotAngles(rules.minShotAngles->x, rules.minShotAngles->y);
        if (rules.swipePowerFactor) ball.SetShotAnglePowerMod(*rules.swipePowerFactor);
        if (rules.slowSwipeSpeedFactor) ball.SetForceDecBySwipeTime(*rules.slowSwipeSpeedFactor);
    }
    if (IsShotFromPenaltySpot()) {
        Controls().SetShootMaxPower(rules.maxPenaltyPower);
        Stadium::Instance()->GetBranka(kGoalSide)->SetPenaltyNotify(false);
    }
    ShowKickInstructions();
}

ControlLayout ShotGame::ShotControls() const { return {.shoot = true, .move = !Controls().IsSwipe()}; }

AimRange ShotGame::MakeAimRange() const {
    AimRange aimSettings = kDefaultAimRange;
    if (rules.elevationRange) {
        aimSettings.minAngles.y = rules.elevationRange->x;
        aimSettings.maxAngles.y = rules.elevationRange->y;
    }
    aimSettings.initialElevation = rules.initialElevation;
    if (rules.onlyAllowsUpwardSwipes) aimSettings.swipeClamp = SwipeClampType::DownUp;
    return aimSettings;
}

void ShotGame::BeginShot() {
    ballShot = false;
    Host().canShoot = true;
    PlaceBall(ballPosition->Position());
    StartAiming(Kicker(), ShotControls(), MakeAimRange(), rules.initialYaw);
    if (IsShotFromPenaltySpot()) {
        const Vec3 spot = Stadium::Instance()->BallPenaltyPoint(kGoalSide)->Position();
        Host().setPiece.kind = SetPiece::Penalty;
        PlaceBall(spot);
        PlaceAt(Kicker(), *Stadium::Instance()->PlayerPenaltyPoint(kGoalSide));
        Ball().UpdateOwnership(&Kicker());
        FollowCamera().SwitchToKickView(Core::CameraModePenaltyAway, spot, 90);
    }
    CalibrateSwipes();
    if (!rules.isFreeKick) Host().powerBooster->SetMode({.kind = SetPiece::Penalty}, Controls().IsSwipe());
    Controls().ConsumePresses(true);  // so that the shoot button works even if it is still held down
}

/// Calibrates how the length of a swipe maps to the power of the shot.
void ShotGame::CalibrateSwipes() {
    if (rules.swipeLengthRange) {
        const Vec3 from = Kicker().Position(), ahead = Kicker().Forward();
        Controls().UpdateSwipeShotViewportDistances(from, from + ahead * rules.swipeLengthRange->x,
                                                    from + ahead * rules.swipeLengthRange->y);
    } else if (rules.isFreeKick) {
        CalibrateSwipePower(*Stadium::Instance()->GetBranka(kGoalSide));
    }
}

void ShotGame::Next() {
    if (rules.cameraFollowsBall) StopAiming({.move = true});
    Host().canShoot = false;
    Host().penaltyArrow->Hide();
}

/// Reports a success. In a timed challenge, a hit during the grace period is recorded as if it had happened at the time
/// limit.
void ShotGame::Success(bool isCheckpoint) {
    const float elapsedTime = timer;
    if (IsTimeChallenge()) timer = std::min(timer, timeLimit);
    MiniGame::Success(isCheckpoint);
    timer = elapsedTime;
}

bool ShotGame::DetectShot() { return Ball().IsMoving() && !std::exchange(ballShot, true); }

void ShotGame::OnAttemptEnded(bool /*isSuccess*/) { teamA->StopAllPlayers(); }

}  // namespace Corvane::KeldarFootball
