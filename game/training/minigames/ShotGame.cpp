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
    if (settings.referenceDistances)
        ball.SetShootTargetRefDistances(settings.referenceDistances->x, settings.referenceDistances->y);
    if (isSwipe) {
        if (settings.swipeReferenceDistances) {
            ball.SetShootTargetRefDistances(settings.swipeReferenceDistances->x, settings.swipeReferenceDistances->y);
        }
        if (settings.swipeGoalHeights)
            ball.SetRefGoalHeights(settings.swipeGoalHeights->x, settings.swipeGoalHeights->y);
        if (settings.minShotAngles) ball.SetMinShotAngles(settings.minShotAngles->x, settings.minShotAngles->y);
        if (settings.swipePowerFactor) ball.SetShotAnglePowerMod(*settings.swipePowerFactor);
        if (settings.slowSwipeSpeedFactor) ball.SetForceDecBySwipeTime(*settings.slowSwipeSpeedFactor);
    }
    if (IsShotFromPenaltySpot()) {
        Controls().SetShootMaxPower(settings.maxPenaltyPower);
        Stadium::Instance()->GetBranka(kGoalSide)->SetPenaltyNotify(false);
    }
    ShowKickInstructions();
}

ControlLayout ShotGame::ShotControls() const { return {.shoot = true, .move = !Controls().IsSwipe()}; }

AimSettings ShotGame::MakeAimSettings() const {
    AimSettings aimSettings = kDefaultAimSettings;
    if (settings.elevationRange) {
        aimSettings.minAngles.y = settings.elevationRange->x;
        aimSettings.maxAngles.y = settings.elevationRange->y;
    }
    aimSettings.initialElevation = settings.initialElevation;
    if (settings.onlyAllowsUpwardSwipes) aimSettings.swipeClamp = SwipeClampType::DownUp;
    return aimSettings;
}

void ShotGame::BeginShot() {
    ballShot = false;
    Host().canShoot = true;
    PlaceBall(ballPosition->Position());
    StartAiming(Shooter(), ShotControls(), MakeAimSettings(), settings.initialYaw);
    if (IsShotFromPenaltySpot()) {
        const Vec3 spot = Stadium::Instance()->BallPenaltyPoint(kGoalSide)->Position();
        Host().setPiece.kind = SetPiece::Penalty;
        PlaceBall(spot);
        PlaceAt(Shooter(), *Stadium::Instance()->PlayerPenaltyPoint(kGoalSide));
        Ball().UpdateOwnership(&Shooter());
        FollowCamera().SwitchToKickView(Core::CameraModePenaltyAway, spot, 90);
    }
    CalibrateSwipes();
    if (!settings.isFreeKick) Host().powerBooster->SetMode({.kind = SetPiece::Penalty}, Controls().IsSwipe());
    Controls().ConsumePresses(true);  // so that the shoot button works even if it is still held down
}

/// Calibrates how the length of a swipe maps to the power of the shot.
void ShotGame::CalibrateSwipes() {
    if (settings.swipeLengthRange) {
        const Vec3 from = Shooter().Position(), ahead = Shooter().Forward();
        Controls().UpdateSwipeShotViewportDistances(from, from + ahead * settings.swipeLengthRange->x,
                                                    from + ahead * settings.swipeLengthRange->y);
    } else if (settings.isFreeKick) {
        CalibrateSwipePower(*Stadium::Instance()->GetBranka(kGoalSide));
    }
}

void ShotGame::Next() {
    if (settings.cameraFollowsBall) StopAiming({.move = true});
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
