// A level with a free kick, taken from a random spot near a fixed point.

#include "game/pitch/ball/BallController.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/levels/shots/FreeKickAiming.h"
#include "game/training/levels/shots/TargetGroup.h"

namespace Corvane::KeldarFootball {

namespace {

class FreeKickPratcise final : public PratciseData, public FreeKickAiming {
public:
    static void Describe(Type<FreeKickPratcise>& type) {
        type.Base<PratciseData>();
        type.Base<FreeKickAiming>();
        type.Field("panaciPosition", &FreeKickPratcise::panaciPosition).MarkOptional();
    }

    void Init(const PratciseDefinition& level) override {
        PratciseData::Init(level);
        Host().ShowPlayerArrow(false);
        kicker = &CreateFootballer(*teamA, 1);
        teamA->SetPlayers(std::array{kicker.Get()});
        Controls().SetTeams(teamA, teamB);
        if (Controls().IsSwipe()) CalibrateSwipeElevation();
        defaultPos = ballPosition->Position();
        if (panaciPosition) wall.CollectTargets(*panaciPosition);
        ShowKickInstructions();
    }

    void Restart(bool isFirstAttempt) override {
        constexpr float kSpread = 10;
        isFirstAttempt ? WaitForFirstTap() : Play();
        Random& random = GetWorld().random;
        const float x = random.Range(-kSpread, kSpread), z = random.Range(-kSpread, kSpread);
        ballPosition->SetPosition(defaultPos + Vec3(x, 0, z));
        wall.StandUp();
        PlaceBall(ballPosition->Position());
        AimSettings aimSettings = kDefaultAimSettings;
        aimSettings.swipeClamp = SwipeClampType::DownUp;
        if (!panaciPosition) aimSettings.maxAngles.y = kHighest;
        StartAiming(*kicker, {.shoot = true, .move = !Controls().IsSwipe()}, aimSettings);
    }

    void Next() override { StopAiming({.move = true}); }
    void CheckFlags(bool isGoal, bool, bool) override { EndAttempt(isGoal); }

    void Update() override {
        if (!blockAll && !Host().setPiece && !CanBallReachGoal()) Fail();
    }

private:
    // Maximum elevation of shots without a wall, in degrees. It is low, because players who push the joystick towards
    // the goal also raise the aim.
    static constexpr float kHighest = 20;

    void OnAttemptEnded(bool) override { teamA->StopAllPlayers(); }

    Ref<Object> panaciPosition;
    TargetGroup wall;
    Vec3 defaultPos{0};
    Ref<SoccerPlayer> kicker;
};

const ComponentRegistration<FreeKickPratcise> kFreeKickPratcise;

}  // namespace

}  // namespace Corvane::KeldarFootball
