#include "AiFixture.h"

namespace Corvane::KeldarFootball::AI::v2 {

namespace {

constexpr Vec3 kHere{40, 0, 0};  // a place that, for the left team, lies at x = -40

TEST_F(AiFixture, TheNearestFreeManMarksTheCarrierAtOnce) {
    AiTestPlayer& near = Add(*home, {-40, 0, 3}, TeamPositionType::Defender, kHere, kHere, kHere);
    AiTestPlayer& far = Add(*home, {-40, 0, 30}, TeamPositionType::Defender, kHere, kHere, kHere);
    AiTestPlayer& carrier = Add(*away, {-30, 0, 0});
    Begin(&carrier);
    Tick();
    EXPECT_EQ(near.MarkedPlayer(), &carrier);
    EXPECT_EQ(far.MarkedPlayer(), nullptr);
    EXPECT_FALSE(near.IsTackling());

    near.SetPosition(Vec3(-35, 0, 0));
    Tick(10);  // the next assignment
    EXPECT_TRUE(near.IsTackling());

    near.GiveBall(ball);
    Tick();
    EXPECT_EQ(near.MarkedPlayer(), nullptr);
}

TEST_F(AiFixture, AttackersMarkOnlyWhomTheyMeet) {
    AiTestPlayer& attacker = Add(*home, {-35, 0, 0}, TeamPositionType::Attacker, {-40, 0, 0}, {-40, 0, 0}, {-40, 0, 0});
    AiTestPlayer& carrier = Add(*away, {-30, 0, 0});
    Begin(&carrier);
    Tick(2);
    EXPECT_EQ(attacker.MarkedPlayer(), nullptr);  // his own place is far away
}

TEST_F(AiFixture, NobodyMarksAKeeperWhoHoldsTheBallInHisHands) {
    AiTestPlayer& near = Add(*home, {80, 0, 3}, TeamPositionType::Midfielder, {-80, 0, 0}, {-80, 0, 0}, {-80, 0, 0});
    AiTestPlayer& keeper = Add(*away, {85, 0, 0}, TeamPositionType::Goalkeeper);
    Begin();
    keeper.GiveBall(ball, true);
    Tick(11);
    EXPECT_EQ(near.MarkedPlayer(), nullptr);
    keeper.GiveBall(nullptr);
    keeper.GiveBall(ball, false);
    Tick(11);
    EXPECT_EQ(near.MarkedPlayer(), &keeper);
}

TEST_F(AiFixture, AfterAWhileSomebodyMustMarkTheCarrier) {
    AiTestPlayer& lonely =
        Add(*home, {-80, 0, 40}, TeamPositionType::Defender, {80, 0, -40}, {80, 0, -40}, {80, 0, -40});
    AiTestPlayer& carrier = Add(*away, {20, 0, -40});
    Begin(&carrier);
    Tick(100);
    EXPECT_EQ(lonely.MarkedPlayer(), nullptr);
    Tick(40);
    EXPECT_EQ(lonely.MarkedPlayer(), &carrier);
}

TEST_F(AiFixture, AMarkerTacklesWhomHeReaches) {
    AiTestPlayer& marker = Add(*home, {-31, 0, 0}, TeamPositionType::Defender, kHere, kHere, kHere);
    AiTestPlayer& carrier = Add(*away, {-30, 0, 0});
    Begin(&carrier);
    Tick(12);
    EXPECT_EQ(Acts(marker).TakeLog(), "tackle ");
}

TEST_F(AiFixture, TheReceiverOfAPassRunsForIt) {
    AiTestPlayer& passer = Add(*home, {-40, 0, 0});
    AiTestPlayer& near = Add(*home, {-22, 0, 3});
    AiTestPlayer& receiver = Add(*home, {-10, 0, 0});
    Begin(&passer);
    for (int i = 0; i < 30; ++i) world.RunFrame();
    const Vec3 meeting{-20, 0, 0};
    passer.PassBall(&receiver, &meeting);
    for (int i = 0; i < 60 && ball->HasOwner(); ++i) world.RunFrame();
    Ai(*home).DoWeights();
    EXPECT_EQ(Ai(*home).PlayerMarkingBall(), &receiver);
    near.SetIsPasee();
    Ai(*home).DoWeights();
    EXPECT_EQ(Ai(*home).PlayerMarkingBall(), &receiver);  // he goes on
    EXPECT_NEAR(Ai(*home).MarkedBallPos().x, ball->Target().x, 0.01f);
}

}  // namespace

}  // namespace Corvane::KeldarFootball::AI::v2
