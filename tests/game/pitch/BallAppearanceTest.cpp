#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "engine/draw/Models.h"
#include "engine/draw/RenderView.h"
#include "game/pitch/ball/BallAppearance.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/stadium/GroundShadows.h"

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

/// In snow, the ball is tinted. A ball that the player has bought must keep its colours, whichever is applied first.
TEST(BallAppearanceTest, CoverReplacesTint) {
    constexpr Color kOrange{1, 0.4f, 0, 1};
    World world;
    BallAppearance& ball = world.Create("Ball").Add<BallAppearance>();
    const Material& material = ball.GetObject().Get<Model>()->materials[0];
    ball.SetCover(Asset<Picture>("balls/7/cover"));
    ball.SetTint(kOrange);
    EXPECT_EQ(material.color, kOrange);
    for (int i = 0; i < 1000 && !material.picture.Get(); ++i) world.RunFrame();
    ASSERT_TRUE(material.picture.Get());
    EXPECT_EQ(material.color, Color());
    ball.SetTint(kOrange);
    EXPECT_EQ(material.color, Color());
}

TEST(BallAppearanceTest, ShadowFadesWithHeightButNeverDisappears) {
    World world;
    world.GetService<Content>();
    BallController& ball = *world.Spawn("pitch/ball")->Get<BallController>();
    const GroundShadows& shadows = world.Create("Shadows").Add<GroundShadows>();
    const auto opacityAt = [&](float height) {
        ball.GetObject().SetPosition({0, 0.43f + height, 0});
        std::vector<Decal> decals;
        shadows.Paint(RenderView(), decals);
        return decals.empty() ? 0 : decals.front().color.a;
    };
    EXPECT_GT(opacityAt(0), opacityAt(7));
    EXPECT_GT(opacityAt(7), opacityAt(14));
    EXPECT_GT(opacityAt(40), 0);
}

}  // namespace
}  // namespace Corvane::KeldarFootball
