// Score from a free kick. The spot is chosen at random around a point.

#include "game/pitch/ball/BallController.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/levels/shots/DummyWall.h"
#include "game/training/levels/shots/FreeKickSpot.h"

namespace Corvane::KeldarFootball {

namespace {

class FreeKickPratcise final : public PratciseData, public FreeKickSpot {
public:
    static void Describe(Type<FreeKickPratcise>& type) {
        type.Base<PratciseData>();
        type.Base<FreeKickSpot>();
        type.Field("panaciPosition", &FreeKickPratcise::panaciPosition).Optional();
    }

    void Init(const PratciseDefinition& level) override {
        PratciseData::Init(level);
        Host().ShowPlayerArrow(false);
        kicker = &CreateFootballer(*teamA, 1);
        teamA->SetPlayers(std::array{kicker.Get()});
        Controls().SetTeams(teamA, teamB);
        if (Controls().IsSwipe()) LiftSwipes();
        defaultPos = ballPosition->Position();
        if (panaciPosition) wall.Find(*panaciPosition);
        ExplainKick();
    }

    void Restart(bool first) override {
        constexpr float kSpread = 10;
        first ? WaitForFirstTap() : Play();
        Random& random = GetWorld().random;
        const float x = random.Range(-kSpread, kSpread), z = random.Range(-kSpread, kSpread);
        ballPosition->SetPosition(defaultPos + Vec3(x, 0, z));
        wall.StandUp();
        PutBall(ballPosition->Position());
        AimRange range = kRange;
        range.swipes = SwipeClampType::DownUp;
        if (!panaciPosition) range.highest.y = kHighest;
        BeginAim(*kicker, {.shoot = true, .move = !Controls().IsSwipe()}, range);
    }

    void Next() override { EndAim({.move = true}); }
    void CheckFlags(bool goal, bool, bool) override { End(goal); }

    void Update() override {
        if (!blockAll && !Host().setPiece && !CanBallReachGoal()) Fail();
    }

private:
    static constexpr float kHighest = 20;  // pushing the joystick towards the goal also raises the arrow

    void OnEnded(bool) override { teamA->StopAllPlayers(); }

    Ref<Object> panaciPosition;
    DummyWall wall;
    Vec3 defaultPos{0};
    Ref<SoccerPlayer> kicker;
};

const Register<FreeKickPratcise> kFreeKickPratcise;

}  // namespace

}  // namespace Corvane::KeldarFootball
