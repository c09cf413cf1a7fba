// Score from the spot, once from the middle and once from either side.

#include "game/control/widgets/TutorialHand.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/marks/TackleLine.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/training/host/PratciseData.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/levels/ShotWatch.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr Vec3 kGoal{100, 0, 0};

class ShootingCareer1 final : public PratciseWithEmotions {
public:
    static void Describe(Type<ShootingCareer1>& type) {
        type.Base<PratciseWithEmotions>();
        type.Field("playerPos", &ShootingCareer1::playerPos);
        type.Field("pc", &ShootingCareer1::pc);
        type.Field("aimLine", &ShootingCareer1::aimLine).Optional();
    }

    void Init(const PratciseDefinition& level) override {
        PratciseWithEmotions::Init(level);
        InitParticles();
        const bool isSwipe = Controls().IsSwipe();
        players = {&CreatePlayer({.shoot = true, .move = !isSwipe, .trick = true, .swipeSlide = true})};
        Shooter().Controller()->LockMovement(true);
        Controls().SetSwipeClampType(SwipeClampType::LeftRight);
        watch.goal = Stadium::Instance()->GetBranka(FieldSide::Right);
        if (isSwipe) {
            Explain(Instructions());
        } else {
            PratciseBubble& bubble = *Host().bubble;
            bubble.Setup(Instructions(), bubble.PointAt(*Control("Shoot")), PratciseBubbleDirection::RightTop);
        }
        Host().SetupHintBubble(Instructions(), isSwipe);
        Host().PratciseFluff(0);
        Eye().SwitchCameraMode(Core::CameraModeDefault);
        Eye().SetTarget(playerPos);
        Eye().ForceUpdate();
        Eye().Freeze();
    }

    void Restart(bool first) override {
        if (first) Await();
        Host().canShoot = true;
        failTimer = kLongestShot;
        ReturnBall(Shooter());
        pc->GreenColors(false);
        pc->StopParticles();
        TakePlace();
        aimLength = watch.AimLength(Shooter());
        if (!first) Play();
    }
    void Play() override {
        BeginTry();
        const Vec3 from = Shooter().Position();
        const bool isNew = Controls().IsSwipe() && Host().ActualObjectives() == 0;
        if (isNew) ShowHand({.state = HandState::Swipe, .from = from, .to = from + Normalized(kGoal - from) * 20.0f});
    }

    void Success(bool) override { End(true); }
    void Fail(bool) override { End(false); }

    void Next() override {
        Host().canShoot = false;
        HideHand();
    }

    void CheckFlags(bool goal, bool, bool) override { goal ? PratciseData::Success() : PratciseData::Fail(); }

    void Update() override {
        if (blockAll) return;
        const bool isFree = !Ball().HasOwner();
        if (isFree) failTimer -= Delta();
        if (isFree ? failTimer <= 0 || !watch.IsPromising(Ball()) : !Host().canShoot) return PratciseData::Fail();
        if (!Controls().IsSwipe()) watch.DrawAim(aimLine, Ball(), aimLength);
    }

private:
    static constexpr float kLongestShot = 3;

    SoccerPlayer& Shooter() const { return *players[0]; }

    /// Each success moves him back and to another side.
    void TakePlace() {
        struct Spot {
            float x, fromZ, toZ;
        };
        static constexpr Spot kSpots[] = {{70, -5, 5}, {67.5f, -10, -5}, {65, 5, 10}};
        const Spot& spot = kSpots[std::min(Host().ActualObjectives(), 2)];
        SoccerPlayer& shooter = Shooter();
        shooter.StopAll(true);
        shooter.SetPosition({spot.x, 0, GetWorld().random.Range(spot.fromZ, spot.toZ)}, true);
        BallMovement& flight = *Ball().Movement();
        if (!Controls().IsSwipe()) {
            flight.SetMinShotAngles(5, 6);
            shooter.SetShotPowerLerp(0.5f, 1);
        }
        flight.SetRefGoalHeights(5, 7);
        shooter.SetAngle(Yaw(kGoal - shooter.Position()));
    }

    void End(bool isSuccess) {
        if (!Report(isSuccess)) return;
        if (aimLine) aimLine->Show(false);
        isSuccess ? pc->GreenColors(false) : pc->RedColors();
        if (isSuccess) pc->PlayParticles();
    }

    Ref<Object> playerPos;
    Ref<PratciseCheckpoint> pc;  // lies in the goal, and only shows what a shot was worth
    Ref<TackleLine> aimLine;
    ShotWatch watch;
    float aimLength = 40, failTimer = 0;
};

const Register<ShootingCareer1> kRegistered;

}  // namespace

}  // namespace Corvane::KeldarFootball
