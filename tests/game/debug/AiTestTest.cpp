#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "engine/device/Input.h"
#include "game/debug/AiTest.h"
#include "game/debug/ReplayManagerAiTest.h"
#include "game/pitch/BallController.h"
#include "game/pitch/Team.h"

namespace Corvane::KeldarFootball {

namespace {

class AiTestTest : public testing::Test {
protected:
    AiTestTest() {
        world.Use<Content>();
        const auto load = world.scenes.Load("ai-test");
        for (int frame = 0; !load->IsDone() && frame < 600; ++frame) world.RunFrame();
        game = world.FindFirst<AI::v2::AiTest>();
        for (int frame = 0; !game->IsReady() && frame < 600; ++frame) world.RunFrame();
    }
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) world.RunFrame();
    }
    void PressSpace() {
        for (const bool isDown : {true, false}) {
            world.Use<Input>().Feed({.keys = {{Key::Space, isDown}}});
            world.RunFrame();
        }
    }
    Vec3 BallPosition() const { return BallController::Instance()->Position(); }

    World world;
    AI::v2::AiTest* game;
};

TEST_F(AiTestTest, WaitsForSpaceAndBeginsWithAPass) {
    BallController& ball = *BallController::Instance();
    Run(30);
    EXPECT_FALSE(game->IsPlaying());
    EXPECT_EQ(ball.Owner(), game->TeamA().GetKickoffPlayer());
    PressSpace();
    EXPECT_TRUE(game->IsPlaying());
    Run(90);
    EXPECT_NE(ball.Owner(), game->TeamA().GetKickoffPlayer());
    PressSpace();
    const Vec3 paused = BallPosition();
    Run(30);
    EXPECT_EQ(BallPosition(), paused);
    PressSpace();
    Run(60);
    EXPECT_NE(BallPosition(), paused);
}

TEST_F(AiTestTest, ShowsWhatHappenedAndGoesOn) {
    auto& replay = *world.FindFirst<ReplayManagerAiTest>();
    PressSpace();
    std::vector<Vec3> ball, man;
    const SoccerPlayer& player = *game->TeamB().GetPlayer(4);
    while (replay.ReplayableFrames() < 400) {
        Run(1);
        ball.push_back(BallPosition());
        man.push_back(player.Position());
    }
    replay.ToggleReplay();
    EXPECT_EQ(replay.ReplayFrame(), 400);
    for (const int back : {250, 1, 399}) {
        replay.ChangeReplayFrame(float(400 - back));
        Run(3);
        const size_t index = ball.size() - 1 - size_t(back);
        if (index >= ball.size()) continue;  // before the first frame that this test has seen
        EXPECT_LT(glm::distance(BallPosition(), ball[index]), 0.01f) << back;
        EXPECT_LT(glm::distance(player.Position(), man[index]), 0.01f) << back;
    }
    PressSpace();
    EXPECT_FALSE(replay.ReplayActive());
    EXPECT_TRUE(game->IsPlaying());
    EXPECT_LT(glm::distance(player.Position(), man.back()), 2);
    Run(120);
    EXPECT_GT(replay.ReplayableFrames(), 500);
}

}  // namespace

}  // namespace Corvane::KeldarFootball
