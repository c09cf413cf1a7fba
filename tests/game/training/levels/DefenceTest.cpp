// One against one, and two against two.

#include "engine/scene/Camera.h"
#include "game/pitch/contracts/AbstractController.h"
#include "tests/game/training/levels/LevelWorld.h"

namespace Corvane::KeldarFootball {

namespace {

using DefenceTest = LevelWorld;

TEST_F(DefenceTest, DribblerWaitsUntilHeIsPressedInEveryTry) {
    Open(36);
    for (int number = 0; number < 2; ++number) {
        const Vec3 start = Opponent(0).Position();
        EXPECT_FALSE(Result(1.5f));
        EXPECT_LT(glm::distance(Opponent(0).Position(), start), 1);
        Footballer().SetFocusTarget(&Opponent(0), true);
        EXPECT_TRUE(RunUntil([&] { return glm::distance(Opponent(0).Position(), start) > 5; }, 2));
        host->Data()->Fail();
        Tap();
    }
}

TEST_F(DefenceTest, UnstoppedOpponentArrivesInEveryTry) {
    Open(4);
    for (int number = 0; number < 2; ++number) {
        EXPECT_EQ(Result(15), false);
        Tap();
    }
}

TEST_F(DefenceTest, FirstOpponentCanBeCaughtFromBehind) {
    constexpr float kBehind = 14;
    Open(4);
    ASSERT_TRUE(RunUntil([&] { return Opponent(0).Position().x < -5; }, 5));
    Footballer().PlaceOnGround(Opponent(0).Position() + Vec3(kBehind, 0, 0));
    const auto presses = [&] {
        if (Footballer().Controller()->CanTackle()) Footballer().SetFocusTarget(&Opponent(0), true);
        return isWon.has_value();
    };
    EXPECT_TRUE(RunUntil(presses, 10));
    EXPECT_EQ(isWon, true);
}

TEST_F(DefenceTest, DefenderWhoRunsPastTheFirstOpponentStaysInView) {
    Open(4);
    Footballer().MoveAndChangeState({90, 0, 0});
    const auto isOffScreen = [&] {
        const Vec3 point = Camera::Main(*world)->WorldToScreen(Footballer().Position());
        return !world->GetService<Screen>().SafeArea().Contains(Vec2(point));
    };
    EXPECT_FALSE(RunUntil(isOffScreen, 7));
    EXPECT_GT(Footballer().Position().x - Opponent(0).Position().x, 100);
}

TEST_F(DefenceTest, LastLineStartsWithTheBallNearThePlayer) {
    Open(47);
    for (int i = 0; i < 5; ++i) {
        ASSERT_TRUE(Opponent(0).HasBall());
        const auto toBall = [this](const SoccerPlayer& man) { return glm::distance(man.Position(), ball->Position()); };
        EXPECT_EQ(host->controlledPlayer, &Footballer(0));
        EXPECT_LT(toBall(Footballer(0)), toBall(Footballer(1)));
        host->Data()->Restart(false);
    }
}

TEST_F(DefenceTest, TimeStopsOnlyForTheFirstSlide) {
    for (const bool isSwipe : {false, true}) {
        Open(37, isSwipe);
        EXPECT_TRUE(RunUntil([&] { return IsTimeStopped(); }, 4));
        Footballer().TacklePlayer(true);
        EXPECT_EQ(Result(2), true) << "time stopped at the right moment";
        EXPECT_FALSE(IsTimeStopped());

        Tap();
        EXPECT_FALSE(RunUntil([&] { return IsTimeStopped(); }, 4));
        EXPECT_EQ(Result(6), false) << "the opponent was not stopped";
    }
}

TEST_F(DefenceTest, SlideBeforeAPauseEndsTheLessonAfterIt) {
    Open(37);
    ASSERT_TRUE(RunUntil([&] { return IsTimeStopped(); }, 4));
    Footballer().TacklePlayer(true);
    host->PauseClicked();
    Run(1);
    EXPECT_TRUE(IsTimeStopped());
    host->ResumeClicked();
    EXPECT_EQ(Result(2), true);
}

TEST_F(DefenceTest, OtherButtonsDoNotEndTheSlideLesson) {
    Open(37);
    ASSERT_TRUE(RunUntil([&] { return IsTimeStopped(); }, 4));
    for (const char* key : {"Pass", "Shoot", "Special"}) {
        EXPECT_TRUE(IsTimeStopped());
        for (const bool isDown : {true, false}) {
            world->GetService<Input>().QueueEvents({.gamepadButtons = {{key, isDown}}});
            Run(0.1f);
        }
    }
    EXPECT_EQ(Result(2), true);
}

TEST_F(DefenceTest, SlidesWinTheBallFromAFewStepsAway) {
    for (const float distance : {6, 8, 10, 13, 16}) {
        SCOPED_TRACE(distance);
        Open(9, false, GameType::Euro);
        ASSERT_TRUE(RunUntil([&] { return Opponent(0).Position().x - Footballer().Position().x < distance; }, 4));
        for (const bool isDown : {true, false}) {
            world->GetService<Input>().QueueEvents({.gamepadButtons = {{"Special", isDown}}});
            Run(0.05f);
        }
        EXPECT_EQ(Result(2), true);
    }
}

TEST_F(DefenceTest, TackledOpponentStandsInTheNextTry) {
    Open(37);
    EXPECT_TRUE(RunUntil([&] { return IsTimeStopped(); }, 4));
    Footballer().TacklePlayer(true);
    EXPECT_EQ(Result(2), true);
    const auto isUp = [&] { return Opponent(0).Controller()->CanBeSwitchedTo(); };
    EXPECT_TRUE(RunUntil([&] { return !isUp(); }, 1));
    Tap();
    EXPECT_FALSE(RunUntil([&] { return !isUp(); }, 0.5f));
}

TEST_F(DefenceTest, GoalsCountByThePositionOfTheShot) {
    const struct {
        float shotFrom, runsTo;
        bool isGoal;
    } cases[] = {{72, 72, true}, {72, 40, true}, {94, 94, true}, {55, 55, false}, {55, 72, false}};
    for (const auto& [shotFrom, runsTo, isGoal] : cases) {
        SCOPED_TRACE(shotFrom);
        Open(35);
        for (const int index : {0, 1}) Opponent(index).PlaceOnGround({-80, 0, 40});
        Footballer().PlaceOnGround({shotFrom, 0, 0});
        Footballer().SetAngle(90);
        RunUntil([] { return false; }, 0.2f);
        Footballer().SetShotPower(0.8f);
        Footballer().ShootBall({100, 1, 0});
        ASSERT_TRUE(RunUntil([&] { return !Footballer().HasBall(); }, 2));
        Footballer().PlaceOnGround({runsTo, 0, 20});
        EXPECT_EQ(Result(12), isGoal);
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
