// How levels judge shots if more than a goal counts, and what the next try resets.

#include "game/training/host/Target.h"
#include "tests/game/training/levels/LevelWorld.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kLitHalf = 24, kGreenPart = 25, kPastWall = 27;

class ShotsTest : public LevelWorld {
protected:
    void NextTry() {
        isWon.reset();
        host->Data()->Restart(false);
    }
    /// Shoots along the ground from the footballer's position.
    void Shoot(Vec3 at) {
        const Vec3 from = Footballer().Position();
        Footballer().GiveBall(nullptr);
        host->canShoot = false;
        ball->PlaceOnGround(from + Normalized(Flat(at - from)) * 2.0f);
        ball->AngleShoot(3, 0.6f, Normalized(Flat(at - from)));
        Result(8);
    }
};

TEST_F(ShotsTest, StickOnlyTurnsAShooterOnAFixedSpot) {
    Open(kGreenPart);
    const Vec3 spot = Footballer().Position();
    for (const float pause : {0.05f, 0.1f, 0.2f, 0.3f}) {
        SCOPED_TRACE(pause);
        for (const float push : {1.0f, 0.0f, 1.0f, 0.0f}) {
            world->GetService<Input>().QueueEvents({.gamepadAxes = {{"Horizontal", push}, {"Vertical", push * 0.3f}}});
            Run(push > 0 ? 0.7f : pause);
        }
        EXPECT_LT(glm::distance(Flat(Footballer().Position()), Flat(spot)), 0.5f);
    }
}

TEST_F(ShotsTest, LongerKeyPressesTurnAShooterFurther) {
    struct Case {
        float seconds, least, most;  // the turn in degrees
    };
    for (const Case& each : {Case{0.05f, 1, 6}, Case{0.15f, 3, 12}, Case{1, 89, 91}}) {
        SCOPED_TRACE(each.seconds);
        Open(27);
        Run(0.5f);
        const float before = Footballer().GetObject().Heading();
        for (const bool isDown : {true, false}) {
            world->GetService<Input>().QueueEvents({.keys = {{Key::Up, isDown}}});
            Run(isDown ? each.seconds : 0.5f);
        }
        const float turned = std::abs(DeltaAngle(before, Footballer().GetObject().Heading()));
        EXPECT_GE(turned, each.least);
        EXPECT_LE(turned, each.most);
    }
}

TEST_F(ShotsTest, RunningShotsByKeysScoreUnlessAimedFarAside) {
    constexpr float kPost = 8;
    struct Case {
        Vec3 from;
        Key side;
        bool isGoal;
    };
    for (const Case& each : {Case{{70, 0, 17}, Key::Down, true}, Case{{70, 0, -17}, Key::Up, true},
                             Case{{55, 0, -4}, Key::Up, true}, Case{{70, 0, 17}, Key::Up, false}}) {
        SCOPED_TRACE(Format("from {0}, goal {1}", each.from.z, each.isGoal));
        Open(24);
        Footballer().PlaceOnGround(each.from);
        Footballer().GiveBall(ball);
        world->GetService<Input>().QueueEvents({.keys = {{Key::Right, true}, {each.side, true}}});
        Run(0.5f);
        for (const bool isDown : {true, false}) {
            world->GetService<Input>().QueueEvents({.keys = {{Key::K, isDown}}});
            Run(0.1f);
        }
        ASSERT_TRUE(RunUntil([this] { return !Footballer().HasBall(); }, 2));
        const Vec3 way = Normalized(Flat(ball->Movement()->Velocity())), at = ball->Position();
        EXPECT_EQ(std::abs(at.z + way.z / way.x * (100 - at.x)) < kPost, each.isGoal);
    }
}

TEST_F(ShotsTest, ShotsWithoutTheStickGoTowardsTheGoal) {
    for (const int level : {15, 35}) {  // after a corner, and two against two
        SCOPED_TRACE(level);
        Open(level);
        host->Data()->Next();
        for (SoccerPlayer* opponent : host->Data()->teamB->Players()) opponent->PlaceOnGround({-80, 0, 40});
        SoccerPlayer& man = Footballer(1);
        man.PlaceOnGround({84, 0, 4});
        man.SetAngle(180);
        man.GiveBall(ball);
        Run(0.4f);
        for (const bool isDown : {true, false}) {
            world->GetService<Input>().QueueEvents({.gamepadButtons = {{"Shoot", isDown}}});
            Run(0.15f);
        }
        EXPECT_EQ(Result(4), true);
    }
}

TEST_F(ShotsTest, OnlyTheLitHalfCountsAndOnlyFromTheZone) {
    struct Case {
        const char* what;
        float fromX;
        bool intoLitHalf, isWon;
    };
    constexpr Case kCases[] = {{"from the zone", 72, true, true},
                               {"the other half", 72, false, false},
                               {"from right in front of the goal", 92, true, true},
                               {"from too far", 55, true, false}};
    Open(kLitHalf);
    for (const Case& each : kCases) {
        SCOPED_TRACE(each.what);
        Run(0.1f);  // he leaves the zone of the last try
        Footballer().PlaceOnGround({each.fromX, 0, 0});
        Footballer().GiveBall(ball);
        Run(0.2f);
        const float side = Part("Left").IsActive() == each.intoLitHalf ? 4 : -4;
        Shoot({100, 0, side});
        EXPECT_EQ(isWon, each.isWon);
        EXPECT_TRUE(ball->IsMoving()) << "the attempt should end as soon as it is decided";
        NextTry();
    }
}

TEST_F(ShotsTest, PressingShootBeforeHeHasTheBallDoesNotShoot) {
    Open(kLitHalf);
    world->GetService<Input>().QueueEvents(
        {.gamepadAxes = {{"Horizontal", 1.0f}}, .gamepadButtons = {{"Shoot", true}}});
    Run(0.1f);
    ASSERT_FALSE(Footballer().HasBall());
    world->GetService<Input>().QueueEvents({.gamepadButtons = {{"Shoot", false}}});
    Run(1.5f);
    EXPECT_TRUE(Footballer().HasBall());
    EXPECT_EQ(isWon, std::nullopt) << "he shot as soon as he reached the ball";
}

TEST_F(ShotsTest, IgnoresTapsRightAfterHeGotTheBall) {
    for (const auto& [wait, isShot] : {std::pair{0.25f, false}, {0.7f, true}}) {
        Open(kLitHalf);
        Footballer().GiveBall(ball);
        Run(wait);
        for (const bool isDown : {true, false}) {
            world->GetService<Input>().QueueEvents({.gamepadButtons = {{"Shoot", isDown}}});
            Run(0.1f);
        }
        EXPECT_EQ(RunUntil([this] { return !Footballer().HasBall(); }, 1), isShot) << wait;
    }
}

TEST_F(ShotsTest, SlowFreeKicksIntoTheCornerCount) {
    constexpr int kFreeKick = 6;
    Open(kFreeKick);
    constexpr Vec3 kSpot{72, 0, 0}, kCorner{101, 0, 6.3f};
    Footballer().GiveBall(nullptr);
    host->setPiece = {};
    ball->PlaceOnGround(kSpot);
    ball->AngleShoot(0, 0.05f, Normalized(kCorner - kSpot));
    EXPECT_EQ(Result(12), true);
    EXPECT_LT(glm::length(ball->Movement()->Velocity()), 4) << "the ball was not slow";
}

TEST_F(ShotsTest, OnlyTheGreenPartCounts) {
    Open(kGreenPart);
    for (const auto& [part, isGreen] : {std::pair("Green", true), std::pair("Red1", false), std::pair("Red2", false)}) {
        Shoot(Part(part).Position());
        EXPECT_EQ(isWon, isGreen) << part;
        NextTry();
    }
}

TEST_F(ShotsTest, BallThatGoesOutAsTheNextTryBeginsDoesNotEndIt) {
    Open(kGreenPart);
    for (int frames = 0; frames < 8; ++frames) {
        SCOPED_TRACE(frames);
        Shoot(Part("Red1").Position());
        ASSERT_EQ(isWon, false);
        Run(1);
        ball->PlaceOnGround({99, 0, 30});
        ball->AngleShoot(0, 0.3f, kRight);
        Run(float(frames) / 60);
        Tap();
        Run(0.3f);
        EXPECT_EQ(isWon, std::nullopt);
    }
}

TEST_F(ShotsTest, DummiesOfTheWallStandAgainInTheNextTry) {
    Open(kPastWall);
    const Target& dummy = *Part("Dummy0").GetInChildren<Target>();
    const Vec3 place = dummy.GetObject().Position();
    Shoot(place);
    Run(2);
    EXPECT_EQ(isWon, false);
    EXPECT_GT(AngleBetween(dummy.GetObject().Up(), kUp), 50);
    NextTry();
    Run(2);
    EXPECT_LT(AngleBetween(dummy.GetObject().Up(), kUp), 1);
    EXPECT_LT(glm::distance(dummy.GetObject().Position(), place), 0.1f);
    host->UpdateObjectives(1);
    NextTry();
    Run(0.5f);
    EXPECT_NEAR(dummy.GetObject().Position().z, -place.z, 0.1f) << "the wall changes sides with every goal";
    EXPECT_TRUE(Part("Dummy2").IsActive());
    EXPECT_FALSE(Part("Dummy3").IsActive());
}

}  // namespace

}  // namespace Corvane::KeldarFootball
