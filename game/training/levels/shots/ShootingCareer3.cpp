// A level with shots at a target that drifts around the goal mouth. With swipe controls, the shots are free kicks.

#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/marks/TackleLine.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/levels/shots/DriftingTarget.h"
#include "game/training/levels/shots/FreeKickAiming.h"
#include "game/training/levels/shots/ShotAim.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr Vec3 kGoalCenter{100, 0, 0};

class ShootingCareer3 final : public PratciseWithEmotions, public FreeKickAiming {
public:
    static void Describe(Type<ShootingCareer3>& type) {
        type.Base<PratciseWithEmotions>();
        type.Base<FreeKickAiming>();
        type.Fields<&ShootingCareer3::playerPos, &ShootingCareer3::targetCheckpoint, &ShootingCareer3::targetSpeed>();
        type.Field("_targetSize", &ShootingCareer3::targetSize);
        type.Field("aimLine", &ShootingCareer3::aimLine).MarkOptional();
    }

    void Init(const PratciseDefinition& level) override {
        PratciseWithEmotions::Init(level);
        const bool isSwipe = Controls().IsSwipe();
        players = {&CreatePlayer({.shoot = true, .move = !isSwipe})};
        Controls().LockJoystick(false);
        Controls().SetShootMaxPower(0.75f);
        isSwipe ? ShowKickInstructions() : ShowBubble(Instructions());
        aim.goal = Stadium::Instance()->GetBranka(FieldSide::Right);
        targetCheckpoint->SetAlpha({1, 0.6f, 1});
        isSwipe ? Host().ShowPlayerArrow(false) : PrepareShots();
    }

    void Restart(bool isFirstAttempt) override {
        isFirstAttempt ? WaitForFirstTap() : Play();
        const Vec3 spot = FindSpot();
        Controls().IsSwipe() ? PlaceFreeKick(spot) : PlaceShooter(spot);
        targetCheckpoint->StopParticles();
        targetCheckpoint->GreenColors();
        targetCheckpoint->SetSize({targetSize, 1, targetSize});
        driftingTarget.Begin(*targetCheckpoint);
    }

    void Next() override {
        if (Controls().IsSwipe()) StopAiming({.move = true});
    }

    void UpdateProgress(PratciseCheckpoint& zone, Object& other) override {
        if (!blockAll && &other == &Ball().GetObject()) EndAttempt(zone.intData == kHit);
    }
    /// Fails the attempt if the ball misses the goal. Goals are judged by UpdateProgress, because the ball has to hit
    /// the target.
    void CheckFlags(bool isGoal, bool, bool) override {
        if (!isGoal) Fail();
    }

    void Update() override {
        if (blockAll) return;
        const bool isSwipe = Controls().IsSwipe();
        const bool isShot = isSwipe ? !Host().setPiece : !Ball().HasOwner();
        if (isShot && !CanBallReach(*targetCheckpoint)) return Fail();
        if (!isSwipe) aim.DrawLine(aimLine, Ball(), aimLength);
        driftingTarget.Move(DeltaTime() * targetSpeed);
    }

private:
    static constexpr int kHit = 1;

    SoccerPlayer& Shooter() const { return *players[0]; }

    void PrepareShots() {
        Shooter().Controller()->LockMovement(true);
        FollowCamera().SwitchCameraMode(Core::CameraModeDefault);
        FollowCamera().SetTarget(playerPos);
        FollowCamera().ForceUpdate();
        FollowCamera().Freeze();
    }

    // ---- Position of the shot ----

    /// A random position for the next shot, which is further from the goal after each success.
    Vec3 FindSpot() const {
        struct Spot {
            float x, fromZ, toZ;
        };
        static constexpr Spot kSpots[] = {{70, -5, 5}, {67.5f, -15, -5}, {65, 15, 25}};
        const int objectives = Host().ActualObjectives();
        const Spot spot = objectives < 3 ? kSpots[objectives] : Spot{70 - 2.5f * float(objectives), -5, 5};
        return {spot.x, 0, GetWorld().random.Range(spot.fromZ, spot.toZ)};
    }
    void PlaceFreeKick(Vec3 spot) {
        ballPosition->SetPosition(spot);
        ballPosition->SetRotation(YawRotation(Yaw(kGoalCenter - spot)));
        PlaceBall(ballPosition->Position());
        AimSettings aimSettings = kDefaultAimSettings;
        aimSettings.swipeClamp = SwipeClampType::DownUp;
        StartAiming(Shooter(), {.shoot = true}, aimSettings);
        CalibrateSwipePower(*aim.goal);
    }
    void PlaceShooter(Vec3 spot) {
        EnsureHasBall(Shooter());
        Shooter().StopAll();
        Shooter().PlaceOnGround(spot);
        Shooter().SetAngle(Yaw(kGoalCenter - spot));
        aimLength = aim.LineLength(Shooter());
    }

    void OnAttemptEnded(bool isSuccess) override {
        if (aimLine) aimLine->Show(false);
        isSuccess ? targetCheckpoint->GreenColors() : targetCheckpoint->RedColors();
        if (isSuccess) targetCheckpoint->PlayParticles();
    }

    Ref<Object> playerPos;
    Ref<PratciseCheckpoint> targetCheckpoint;
    float targetSpeed = 1, targetSize = 4;
    DriftingTarget driftingTarget;
    Ref<TackleLine> aimLine;
    ShotAim aim;
    float aimLength = 0;
};

const ComponentRegistration<ShootingCareer3> kShootingCareer3;

}  // namespace

}  // namespace Corvane::KeldarFootball
