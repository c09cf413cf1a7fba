#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

namespace {

class LookTest : public testing::Test {
protected:
    void Open(const std::string& view) {
        world.GetService<Content>();
        const auto load = world.scenes.Load("look/" + view);
        while (!load->IsDone()) world.RunFrame();
        world.RunFrame();
    }

    World world;
};

TEST_F(LookTest, FootballersStandStill) {
    Open("play");
    const Object& man = *world.FindObject("Man");
    const Vec3 place = man.Position();
    for (int frame = 0; frame < 120; ++frame) world.RunFrame();
    EXPECT_EQ(man.Position(), place);
}

}  // namespace

}  // namespace Corvane::KeldarFootball
