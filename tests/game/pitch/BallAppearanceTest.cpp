#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "engine/draw/Models.h"
#include "game/pitch/ball/BallAppearance.h"

namespace Corvane::KeldarFootball {
namespace {

TEST(BallAppearanceTest, UsesOnlyCoversThatCanBeLoaded) {
    World world;
    BallAppearance& ball = world.Create("Ball").Add<BallAppearance>();
    const Model& model = *ball.GetObject().Get<Model>();
    const auto own = model.mesh;
    const auto wear = [&](const char* address) {
        ball.SetCover(Asset<Picture>(address));
        EXPECT_EQ(model.materials[0].picture.Get(), nullptr) << "white until its cover is loaded";
        for (int i = 0; i < 1000 && !model.materials[0].picture.Get(); ++i) world.RunFrame();
    };
    for (const char* nothing : {"", "balls/99/cover"}) {
        wear(nothing);
        EXPECT_EQ(model.mesh, own) << nothing;
        EXPECT_FALSE(model.materials[0].picture.IsSet()) << nothing;
    }
    wear("balls/7/cover");
    ASSERT_TRUE(model.materials[0].picture.Get());
    // Otherwise, the ball's own pattern would show through.
    EXPECT_TRUE(std::ranges::all_of(model.mesh->vertices, [](const MeshVertex& at) { return at.color == Color(); }));
    EXPECT_NEAR(model.mesh->GetBounds().Size().x, own->GetBounds().Size().x, 0.02f);
}

}  // namespace
}  // namespace Corvane::KeldarFootball
