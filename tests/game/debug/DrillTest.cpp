#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "engine/device/Input.h"
#include "game/debug/Drill.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

namespace {

/// A person at the keyboard.
class DrillTest : public testing::Test {
protected:
    DrillTest() {
        world.isWatched = true;
        const auto load = world.scenes.Load("drill");
        while (!load->IsDone()) world.RunFrame();
        drill = world.FindFirst<Drill>();
        Press(Key::R);  // everybody to his place before the goal
        Run(1);
    }
    void Run(float seconds) {
        for (int i = 0; i < int(seconds * 60); ++i) world.RunFrame();
    }
    void Hold(Key key, bool down) {
        InputFrame frame;
        frame.keys.emplace_back(key, down);
        input.Feed(frame);
        world.RunFrame();
    }
    void Press(Key key) {
        Hold(key, true);
        Hold(key, false);
    }
    AbstractController& Legs() { return *drill->controlledPlayer->Controller(); }

    World world;
    Content& content = world.Use<Content>();
    Input& input = world.Use<Input>();
    Drill* drill;
};

TEST_F(DrillTest, APersonRunsSprintsPassesAndScores) {
    Hold(Key::Right, true);
    Hold(Key::Shift, true);
    Run(1.5f);
    EXPECT_TRUE(Legs().IsSprinting());
    EXPECT_GT(drill->Man().Position().x, 65);
    Hold(Key::Shift, false);
    Hold(Key::Right, false);

    Press(Key::J);
    Run(3);
    EXPECT_EQ(drill->controlledPlayer, &drill->Mate());
    EXPECT_TRUE(drill->Mate().HasBall());

    Press(Key::R);
    Run(1);
    Hold(Key::Right, true);
    Run(0.8f);
    Hold(Key::Right, false);
    Press(Key::K);
    Run(2);
    EXPECT_EQ(drill->goals, 1);
    Run(3);
    EXPECT_TRUE(drill->Man().HasBall()) << "the ball comes back";
}

TEST_F(DrillTest, APersonWalks) {
    Hold(Key::Control, true);
    Hold(Key::Right, true);
    Run(3);
    EXPECT_TRUE(Legs().IsMoving());
    EXPECT_LT(Legs().RealAvgSpeed(), 0.7f * Legs().MaxSpeed(false, true));
}

TEST_F(DrillTest, APersonWinsTheBallBack) {
    Press(Key::T);
    Run(0.5f);
    ASSERT_TRUE(drill->Opponent().HasBall());
    Hold(Key::Right, true);
    Hold(Key::J, true);
    Run(3);
    Hold(Key::J, false);
    Hold(Key::Right, false);
    EXPECT_TRUE(drill->Man().HasBall());

    Press(Key::T);
    Run(1);
    const SoccerPlayer& opponent = drill->Opponent();
    drill->Place(drill->Man(), opponent.Position() + opponent.Forward() * 11.0f, opponent.GetObject().Heading() + 180);
    Press(Key::I);
    Run(1);
    EXPECT_FALSE(drill->Opponent().HasBall());
}

TEST_F(DrillTest, BeginningAgainEndsACelebration) {
    Press(Key::C);
    Run(0.5f);
    Press(Key::R);
    Run(1);
    EXPECT_TRUE(Legs().IsIdleFull());
    EXPECT_TRUE(drill->Man().HasBall());
    Hold(Key::Right, true);
    Run(1);
    EXPECT_GT(drill->Man().Position().x, 55);
}

TEST_F(DrillTest, APersonTakesSetPieces) {
    struct Case {
        Key setUp, take;
        bool scores;
    };
    for (const auto& [setUp, take, scores] :
         {Case{Key::Digit1, Key::J, false}, Case{Key::Digit2, Key::K, false}, Case{Key::Digit3, Key::K, true}}) {
        const int goals = drill->goals;
        Press(setUp);
        Run(1);
        Press(take);
        Run(2.2f);
        EXPECT_FALSE(drill->Man().HasBall());
        EXPECT_FALSE(drill->Man().IsLocked());
        EXPECT_EQ(drill->goals > goals, scores);
        Press(Key::R);
        Run(1);
    }
}

// ---- Earlier generations ----

TEST_F(DrillTest, TheManInPlayBecomesOneOfAnotherGeneration) {
    for (const int generation : {2, 1, 3}) {
        const Key ahead = generation == 1 ? Key::Left : Key::Right;
        Hold(ahead, true);
        Run(0.5f);
        const Vec3 place = drill->Man().Position();
        Press(Key::G);
        ASSERT_EQ(drill->Man().generation, generation);
        EXPECT_EQ(drill->controlledPlayer, &drill->Man());
        EXPECT_LT(glm::distance(drill->Man().Position(), place), 1);
        EXPECT_TRUE(drill->Man().HasBall());
        Run(0.5f);
        EXPECT_GT(std::abs(drill->Man().Position().x - place.x), 2) << "he runs on";
        Hold(ahead, false);
        Run(1.5f);
        EXPECT_FALSE(Legs().IsMoving()) << generation;
    }
}

TEST_F(DrillTest, APersonPlaysWithEarlierFootballers) {
    for (const int generation : {2, 1}) {
        SCOPED_TRACE(generation);
        Press(Key::G);
        Press(Key::J);
        Run(3);
        ASSERT_TRUE(drill->Mate().HasBall());
        Press(Key::J);
        Run(4);
        EXPECT_TRUE(drill->Man().HasBall()) << "he meets the pass that comes back";

        Press(Key::T);
        Run(0.5f);
        Hold(Key::J, true);
        for (int i = 0; i < 20 && !drill->Man().HasBall(); ++i) Run(1);
        Hold(Key::J, false);
        EXPECT_TRUE(drill->Man().HasBall()) << "he wins it back";
        Press(Key::R);
        Run(1);
        Press(Key::K);
        Run(2);
        EXPECT_FALSE(drill->Man().IsLocked());
        Press(Key::R);
        Run(1);
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
