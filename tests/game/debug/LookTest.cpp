#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "engine/ui/Canvas.h"
#include "game/pitch/stadium/OneSided.h"

namespace Corvane::KeldarFootball {

namespace {

class LookTest : public testing::Test {
protected:
    void Open(const std::string& view) {
        world.Use<Content>();
        const auto load = world.scenes.Load("look/" + view);
        while (!load->IsDone()) world.RunFrame();
        world.RunFrame();
    }

    World world;
};

TEST_F(LookTest, NobodyMoves) {
    Open("play");
    const Object& man = *world.FindObject("Man");
    const Vec3 place = man.Position();
    for (int frame = 0; frame < 120; ++frame) world.RunFrame();
    EXPECT_EQ(man.Position(), place);
}

TEST_F(LookTest, BoardsShowOnlyToThoseWhoCanReadThem) {
    Open("near-line");  // from behind the near boards
    world.RunFrame();
    int near = 0, far = 0;
    world.ForEach<OneSided>([&](const OneSided& board) {
        const float z = board.GetObject().Position().z;
        const bool isShown = board.GetObject().Get<Canvas>()->IsEnabled();
        near += isShown && z < -66;
        far += isShown && z > 66;
    });
    EXPECT_EQ(near, 0);
    EXPECT_GT(far, 0);
}

}  // namespace

}  // namespace Corvane::KeldarFootball
