#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "engine/device/Input.h"
#include "game/debug/pitches/Drill.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

namespace {

/// A player with a keyboard.
class DrillTest : public testing::Test {
protected:
    DrillTest() {
        world.hasWindow = true;
        const auto load = world.scenes.Load("drill");
        while (!load->IsDone()) world.RunFrame();
        drill = world.FindFirst<Drill>();
        Press(Key::R);  // puts everybody into position in front of the goal
        Run(1);
    }
    void Run(float seconds) {
        for (int i = 0; i < int(seconds * 60); ++i) world.RunFrame();
    }
    void Hold(Key key, bool down) {
        InputEvents frame;
        frame.keys.emplace_back(key, down);
        input.QueueEvents(frame);
        world.RunFrame();
    }
    void Press(Key key, float seconds = 0) {
        Hold(key, true);
        Run(seconds);
        Hold(key, false);
    }
    /// Pushes the stick of a gamepad.
    void Push(Vec3 way, float seconds) {
        input.QueueEvents({.gamepadAxes = {{"Horizontal", way.x}, {"Vertical", way.z}}});
        Run(seconds);
        input.QueueEvents({.gamepadAxes = {{"Horizontal", 0.0f}, {"Vertical", 0.0f}}});
    }
    AbstractController& Controller() { return *drill->controlledPlayer->Controller(); }

    World world;
    Content& content = world.GetService<Content>();
    Input& input = world.GetService<Input>();
    Drill* drill;
};

TEST_F(DrillTest, PlayerRunsSprintsPassesAndScores) {
    Hold(Key::Right, true);
    Hold(Key::L, true);
    Run(1.5f);
    EXPECT_TRUE(Controller().IsSprinting());
    EXPECT_GT(drill->Attacker().Position().x, 65);
    Hold(Key::L, false);
    Hold(Key::Right, false);

    Press(Key::J, 0.2f);
    Run(3);
    EXPECT_EQ(drill->controlledPlayer, &drill->Teammate());
    EXPECT_TRUE(drill->Teammate().HasBall());

    Press(Key::R);
    Run(1);
    Hold(Key::Right, true);
    Run(0.8f);
    Hold(Key::Right, false);
    Press(Key::K, 0.4f);
    Run(2);
    EXPECT_EQ(drill->goalCount, 1);
    Run(3);
    EXPECT_TRUE(drill->Attacker().HasBall()) << "the ball comes back";
}

TEST_F(DrillTest, PlayerWalks) {
    input.QueueEvents({.gamepadAxes = {{"Horizontal", 0.75f}}});
    Run(3);
    EXPECT_TRUE(Controller().IsMoving());
    EXPECT_LT(Controller().RealAvgSpeed(), 0.7f * Controller().MaxSpeed(false, true));
}

TEST_F(DrillTest, PlayerWinsTheBallBack) {
    Press(Key::T);
    Run(0.5f);
    ASSERT_TRUE(drill->Opponent().HasBall());
    Hold(Key::Right, true);
    Hold(Key::K, true);
    Run(3);
    Hold(Key::K, false);
    Hold(Key::Right, false);
    EXPECT_TRUE(drill->Attacker().HasBall());

    Press(Key::T);
    Run(1);
    const SoccerPlayer& opponent = drill->Opponent();
    drill->PlaceFootballer(drill->Attacker(), opponent.Position() + opponent.Forward() * 11.0f,
                           opponent.GetObject().Heading() + 180);
    Press(Key::I);
    Run(1);
    EXPECT_FALSE(drill->Opponent().HasBall());
}

TEST_F(DrillTest, RestartingEndsACelebration) {
    Press(Key::C);
    Run(0.5f);
    Press(Key::R);
    Run(1);
    EXPECT_TRUE(Controller().IsIdleFull());
    EXPECT_TRUE(drill->Attacker().HasBall());
    Hold(Key::Right, true);
    Run(1);
    EXPECT_GT(drill->Attacker().Position().x, 55);
}

TEST_F(DrillTest, PlayerTakesSetPieces) {
    for (const auto& [setUp, scores] : {std::pair{Key::Digit1, false}, {Key::Digit2, false}, {Key::Digit3, true}}) {
        const int goals = drill->goalCount;
        Press(setUp);
        Run(1);
        Press(Key::K, 0.4f);
        Run(2.2f);
        EXPECT_FALSE(drill->Attacker().HasBall());
        EXPECT_FALSE(drill->Attacker().IsLocked());
        EXPECT_EQ(drill->goalCount > goals, scores);
        Press(Key::R);
        Run(1);
    }
}

// ---- Earlier generations ----

TEST_F(DrillTest, GenerationCanBeChangedDuringPlay) {
    for (const int generation : {2, 1, 3}) {
        const Key ahead = generation == 1 ? Key::Left : Key::Right;
        Hold(ahead, true);
        Run(0.5f);
        const Vec3 place = drill->Attacker().Position();
        Press(Key::G);
        ASSERT_EQ(drill->Attacker().generation, generation);
        EXPECT_EQ(drill->controlledPlayer, &drill->Attacker());
        EXPECT_LT(glm::distance(drill->Attacker().Position(), place), 1);
        EXPECT_TRUE(drill->Attacker().HasBall());
        Run(0.5f);
        EXPECT_GT(std::abs(drill->Attacker().Position().x - place.x), 2) << "he runs on";
        Hold(ahead, false);
        Run(1.5f);
        EXPECT_FALSE(Controller().IsMoving()) << generation;
    }
}

TEST_F(DrillTest, PlayerPlaysWithEarlierGenerations) {
    for (const int generation : {2, 1}) {
        SCOPED_TRACE(generation);
        Press(Key::G);
        Press(Key::J, 0.2f);
        Run(3);
        ASSERT_TRUE(drill->Teammate().HasBall());
        const Vec3 way = Normalized(drill->Attacker().Position() - drill->Teammate().Position());
        Push(way, 1);
        Press(Key::J, 0.2f);
        Run(5);
        EXPECT_TRUE(drill->Attacker().HasBall()) << "he meets the pass that comes back";

        Press(Key::T);
        Run(0.5f);
        Hold(Key::K, true);
        for (int i = 0; i < 20 && !drill->Attacker().HasBall(); ++i) Run(1);
        Hold(Key::K, false);
        EXPECT_TRUE(drill->Attacker().HasBall()) << "he wins it back";
        Press(Key::R);
        Run(1);
        Press(Key::K, 0.4f);
        Run(2);
        EXPECT_FALSE(drill->Attacker().IsLocked());
        Press(Key::R);
        Run(1);
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
