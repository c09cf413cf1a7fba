#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Canvas.h"
#include "game/pitch/stadium/OneSided.h"
#include "game/pitch/stadium/PlayCamera.h"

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
    Vec3 Seen(Vec3 point) const { return Camera::Main(world)->WorldToViewport(point); }

    World world;
};

TEST_F(LookTest, ThePlayCameraShowsTheBallWhereverItIs) {
    Open("play");
    PlayCamera& eye = *world.FindFirst<PlayCamera>();
    for (const float x : {-100.0f, -40.0f, 0.0f, 100.0f}) {
        for (const float z : {-60.0f, 0.0f, 60.0f}) {
            eye.JumpTo({x, 0, z});
            const Vec3 seen = Seen({x, 0, z});
            EXPECT_GT(std::min({seen.x, 1 - seen.x, seen.y, 1 - seen.y}), 0.05f) << x << ", " << z;
        }
        EXPECT_GT(Seen({std::copysign(100.0f, x), 0, 0}).z, 0);
    }
    eye.JumpTo({100, 0, 0});
    EXPECT_LT(Seen({100, 0, 0}).x, 0.95f) << "the goal line shows";
}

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
