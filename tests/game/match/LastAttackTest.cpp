#include "engine/content/Content.h"
#include "game/match/director/LastAttack.h"
#include "game/pitch/stadium/Stadium.h"
#include "tests/game/pitch/FootballerFixture.h"

namespace Corvane::KeldarFootball {

namespace {

TEST(LastAttackTest, ReceiverInFrontOfGoalMayStillShootAfterTimeIsUp) {
    constexpr float kFrame = float(Clock::kFrameTime);
    World world;
    world.GetService<Content>();
    const auto load = world.scenes.Load("stadium_kingdom");
    while (!load->IsDone()) world.RunFrame();
    auto& ball = *world.Spawn("pitch/ball")->Get<BallController>();
    Team& team = world.Create("Team").Add<Team>();
    team.fieldSide = FieldSide::Left;
    Object& object = world.Create("Footballer");
    object.Add<ActingController>();
    auto& player = object.Add<TestFootballer>();
    player.parentTeam = &team;
    for (const auto& [x, goesOn] : {std::pair{85.0f, true}, {20.0f, false}}) {
        player.SetPosition(Vec3(x, 0, 0));
        LastAttack attack;
        attack.OnPlayResumed(true);
        ball.PassTo({x, 0, 0}, 1);
        EXPECT_FALSE(attack.UpdateAndCheckIfOver(kFrame));
        player.GiveBall(&ball);
        attack.OnBallReceived();
        bool isOver = false;
        for (float seconds = 0; seconds < 2; seconds += kFrame) isOver |= attack.UpdateAndCheckIfOver(kFrame);
        EXPECT_EQ(isOver, !goesOn) << x;
        player.GiveBall(nullptr);
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
