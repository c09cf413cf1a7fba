// Levels that teach the special button.

#include "game/pitch/contracts/AbstractController.h"
#include "tests/game/training/levels/LevelWorld.h"

namespace Corvane::KeldarFootball {

namespace {

class TricksTest : public LevelWorld {
protected:
    AbstractController& Controller() const { return *Footballer().Controller(); }
};

TEST_F(TricksTest, TimeStopsForTheLessonButNotAfterATry) {
    struct Lesson {
        int node;
        bool isSwipe;
    };
    for (const auto& [node, isSwipe] : {Lesson{8, false}, Lesson{19, true}, Lesson{20, true}, Lesson{21, false}}) {
        SCOPED_TRACE(node);
        Open(node, isSwipe);
        const std::string instructions = host->bubble->GetCurrentText();
        EXPECT_TRUE(RunUntil([&] { return IsTimeStopped(); }, 6));
        host->Data()->Fail();
        EXPECT_FALSE(IsTimeStopped());
        EXPECT_FALSE(RunUntil([&] { return IsTimeStopped(); }, 2));
        host->Data()->Restart(true);
        EXPECT_EQ(host->bubble->GetCurrentText(), instructions) << "not the instructions of the lesson";
    }
}

TEST_F(TricksTest, HoldingTheButtonAlsoEndsTheLesson) {
    constexpr int kTrick = 8, kPastKeeper = 21, kSlide = 37;
    for (const int node : {kTrick, kPastKeeper, kSlide}) {
        SCOPED_TRACE(node);
        Open(node);
        ASSERT_TRUE(RunUntil([&] { return IsTimeStopped(); }, 6));
        world->GetService<Input>().QueueEvents({.gamepadButtons = {{"Special", true}}});
        Run(0.2f);
        EXPECT_TRUE(IsTimeStopped());
        EXPECT_TRUE(RunUntil([&] { return !IsTimeStopped(); }, 0.2f));
    }
}

TEST_F(TricksTest, HoldingTheButtonPerformsATrickInItsZone) {
    struct Lesson {
        GameType type;
        int level;
        float inZone;
    };
    for (const auto& [type, level, inZone] :
         {Lesson{GameType::Copa, 7, 0}, Lesson{GameType::LoC, 3, 74}, Lesson{GameType::Pratcise, 43, -45}}) {
        SCOPED_TRACE(level);
        Open(level, false, type);
        Footballer().PlaceOnGround({inZone, 0, 0});
        Run(0.1f);
        world->GetService<Input>().QueueEvents({.gamepadButtons = {{"Special", true}}});
        EXPECT_TRUE(RunUntil([&] { return Controller().IsSpecialMove(); }, 1));
        world->GetService<Input>().QueueEvents({.gamepadButtons = {{"Special", false}}});
    }
}

TEST_F(TricksTest, TimeStopsOnlyIfHeCanSprint) {
    enum Runner { Runs, TurnsBack, Stands, HasLost };
    for (const Runner runner : {Runs, TurnsBack, Stands, HasLost}) {
        SCOPED_TRACE(runner);
        Open(19);
        Footballer().PlaceOnGround({-10, 0, 0});
        if (runner != Stands) Footballer().MoveAndChangeState({40, 0, 0});
        Run(0.1f);
        if (runner == TurnsBack) Footballer().MoveAndChangeState({-40, 0, 0});
        if (runner == HasLost) host->Data()->Fail();
        EXPECT_EQ(RunUntil([&] { return IsTimeStopped(); }, 1), runner == Runs || runner == TurnsBack);
        for (const bool isDown : {true, false}) {
            world->GetService<Input>().QueueEvents({.gamepadButtons = {{"Special", isDown}}});
            Run(0.4f);
        }
        EXPECT_FALSE(Controller().IsSpecialMove()) << "releasing the button too early does not perform a trick";
        EXPECT_TRUE(RunUntil([&] { return Controller().UpdateSprint(true), !IsTimeStopped(); }, 1));
    }
}

TEST_F(TricksTest, SprintDuringTheHintEndsTheLessonAfterIt) {
    Open(19, true);
    ASSERT_TRUE(RunUntil([&] { return IsTimeStopped(); }, 6));
    host->HintClicked();
    Run(1);
    Controller().Sprint(true);
    Run(0.1f);
    EXPECT_TRUE(IsTimeStopped());
    host->HintClicked();
    EXPECT_TRUE(RunUntil([&] { return !IsTimeStopped(); }, 1));
}

TEST_F(TricksTest, NeedsATrickToGetPastTheKeeper) {
    for (const bool isTricked : {false, true}) {
        SCOPED_TRACE(isTricked);
        Open(3, false, GameType::LoC);
        Footballer().PlaceOnGround({75, 0, 0});
        Run(0.1f);
        if (isTricked) Footballer().SpecialMove();
        Run(0.1f);
        Footballer().PlaceOnGround(Opponent(0).Position() - kRight);
        Run(0.05f);
        EXPECT_EQ(Opponent(0).HasBall(), !isTricked);
        EXPECT_EQ(isWon, isTricked ? std::nullopt : std::optional(false));
    }
}

TEST_F(TricksTest, OnlyReboundsFromThePostMayBeFetched) {
    constexpr int kPastKeeper = 21;
    constexpr Vec3 kPost{100, 0.5f, 8.3f}, kOwnHalf{0, 0.5f, 8.3f};
    Open(kPastKeeper);
    host->UpdateObjectives(1);  // no more lessons
    for (const Vec3 target : {kPost, kOwnHalf}) {
        isWon.reset();
        host->Data()->Restart(false);
        Run(0.2f);
        Footballer().PlaceOnGround({88, 0, 0});
        Run(0.1f);
        Footballer().SpecialMove();
        Run(0.1f);
        Footballer().GiveBall(nullptr);
        ball->PlaceOnGround({90, 0, 4});
        ball->ShootTo(target, 0.8f);
        const std::optional<bool> result = target == kPost ? std::nullopt : std::optional(false);
        EXPECT_EQ(Result(1.5f), result);
        EXPECT_LT(ball->Position().x, 90) << "the ball should bounce back";
        if (result) continue;
        Footballer().GiveBall(ball);
        Run(0.1f);
        Footballer().GiveBall(nullptr);
        ball->ShootTo({100, 0.5f, 0}, 0.8f);
        EXPECT_EQ(Result(2), true);
    }
}

TEST_F(TricksTest, GoalsAfterTheSprintCountFromTheSecondZoneOn) {
    constexpr int kRunAndShoot = 20;
    for (const auto& [shotFrom, isGoal] : {std::pair{51.0f, false}, {56.0f, true}, {94.0f, true}}) {
        SCOPED_TRACE(shotFrom);
        Open(kRunAndShoot);
        Footballer().PlaceOnGround({35, 0, 0});
        Run(0.1f);
        Controller().Sprint(true);
        Run(0.1f);
        Footballer().PlaceOnGround({shotFrom, 0, 0});
        Run(0.1f);
        Footballer().GiveBall(nullptr);
        ball->ShootTo({100, 0.5f, 0}, 0.8f);
        EXPECT_EQ(Result(3), isGoal);
    }
}

TEST_F(TricksTest, AllMissedZonesAreOpaque) {
    Open(20);
    host->Data()->Fail();
    for (const char* zone : {"Sprint", "Shot"}) {
        EXPECT_GE(Part(zone).FindDescendant("Fill")->Get<Model>()->materials[0].color.a, 0.9f) << zone;
    }
}

TEST_F(TricksTest, EveryDribblingZoneNeedsItsOwnMove) {
    enum Move { Walk, Trick, Sprint };
    struct Step {
        float x;
        Move move;
    };
    struct Case {
        const char* what;
        std::vector<Step> way;
        std::optional<bool> result;
    };
    const Step first{-49, Trick}, second{-10, Sprint}, third{21, Trick};
    const Case cases[] = {
        {"all in order", {first, second, third, {50, Walk}}, true},
        {"not there yet", {first, second, third}, {}},
        {"a trick on the way", {{-60, Trick}}, false},
        {"a sprint on the way", {first, {-30, Sprint}}, false},
        {"a sprint instead of a trick", {{-45, Sprint}}, false},
        {"a trick instead of a sprint", {first, {-10, Trick}}, false},
        {"nothing in the first zone", {{-45, Walk}, {-30, Walk}}, false},
        {"past the first zone", {{-10, Walk}}, false},
        {"back into the first zone", {first, {-30, Walk}, {-45, Walk}}, false},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        Open(43);
        for (const Step& step : each.way) {
            Footballer().PlaceOnGround({step.x, 0, 0});
            Run(0.1f);
            if (step.move == Trick) Footballer().SpecialMove();
            if (step.move == Sprint) Controller().Sprint(true);
            RunUntil([] { return false; }, 0.05f);
            Controller().Sprint(false);
            RunUntil([&] { return !Controller().IsSpecialMove(); }, 2);
        }
        EXPECT_EQ(isWon, each.result);
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
