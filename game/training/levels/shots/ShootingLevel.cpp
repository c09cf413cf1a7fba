#include "game/training/levels/shots/ShootingLevel.h"

#include "game/control/widgets/TutorialHand.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/marks/TackleLine.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

void ShootingLevel::Describe(Type<ShootingLevel>& type) {
    type.Base<PratciseWithEmotions>();
    type.Fields<&ShootingLevel::playerPos>();
    type.Field("pc", &ShootingLevel::pc).MarkOptional();
    type.Field("aimLine", &ShootingLevel::aimLine).MarkOptional();
}

void ShootingLevel::Init(const PratciseDefinition& level) {
    PratciseWithEmotions::Init(level);
    const bool isSwipe = Controls().IsSwipe();
    players = {&CreatePlayer({.shoot = true, .move = !isSwipe})};
    Shooter().Controller()->LockMovement(true);
    Controls().LockJoystick(false);
    Controls().SetSwipeClampType(SwipeClampType::LeftRight);
    Ball().Movement()->SetRefGoalHeights(5, 7);
    aim.goal = Stadium::Instance()->GetBranka(FieldSide::Right);
    ShowInstructions();
    FollowCamera().SwitchCameraMode(Core::CameraModeDefault);
    FollowCamera().SetTarget(playerPos);
    FollowCamera().ForceUpdate();
    FollowCamera().Freeze();
}

// ---- Attempts ----

void ShootingLevel::Restart(bool isFirstAttempt) {
    if (isFirstAttempt) WaitForFirstTap();
    Host().canShoot = true;
    SoccerPlayer& shooter = Shooter();
    EnsureHasBall(shooter);
    const ShooterArea spot = PrepareAttempt();
    if (pc) {
        pc->StopParticles();
        pc->GreenColors();
    }
    shooter.StopAll();
    shooter.PlaceOnGround({spot.x, 0, GetWorld().random.Range(spot.minZ, spot.maxZ)});
    shooter.SetAngle(Yaw(FacingPoint() - shooter.Position()));
    aimLineLength = aim.LineLength(shooter);
    if (!isFirstAttempt) Play();
}

/// Begins the attempt. If necessary, the tutorial hand shows how to swipe. It aims at half the height of the target,
/// because a swipe at the base would miss.
void ShootingLevel::Play() {
    constexpr float kSwipeLength = 20;
    constexpr Vec3 kTargetHeight = kUp * 2.5f;  // half the goal's height
    BeginAttempt();
    const Vec3 from = Shooter().Position(), direction = Normalized(Flat(FacingPoint() - from) + kTargetHeight);
    if (Controls().IsSwipe() && ShouldShowTutorialHand())
        ShowHand({.state = HandState::Swipe, .from = from, .to = from + direction * kSwipeLength});
}

bool ShootingLevel::ShouldShowTutorialHand() const { return Host().ActualObjectives() == 0; }

void ShootingLevel::Next() {
    Host().canShoot = false;
    HideHand();
}

void ShootingLevel::Update() {
    if (blockAll) return;
    const bool isMissed = Ball().HasOwner() ? !Host().canShoot : !CanBallReachGoal();
    if (isMissed) return Fail();
    if (!Controls().IsSwipe()) aim.DrawLine(aimLine, Ball(), aimLineLength);
}

void ShootingLevel::OnAttemptEnded(bool isSuccess) {
    if (aimLine) aimLine->Show(false);
    ShowOutcome(isSuccess);
}

void ShootingLevel::ShowOutcome(bool isSuccess) {
    isSuccess ? pc->GreenColors() : pc->RedColors();
    if (isSuccess) pc->PlayParticles();
}

}  // namespace Corvane::KeldarFootball
