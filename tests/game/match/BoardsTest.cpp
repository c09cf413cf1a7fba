#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "engine/draw/Models.h"
#include "engine/scene/World.h"
#include "game/pitch/stadium/Boards.h"

namespace Corvane::KeldarFootball {

namespace {

class BoardsTest : public testing::Test {
protected:
    BoardsTest() { world.GetService<Content>(); }
    World world;
};

TEST_F(BoardsTest, EveryAdvertisementIsShownAndNoneIsCut) {
    for (const int count : {1, 2, 5, 6, 7, 9}) {
        Object& object = world.Create("boards");
        const Model& model = object.Add<Model>();
        object.Add<BannerScript>().numberOfBanners = count;
        const auto place = [&] {
            const auto& values = model.materials[0].shaderInputs;
            return values.contains("scroll") ? values.at("scroll").value.x * float(count) : 0;
        };
        // Every 6 seconds, the next one is shown: there, back, and there again.
        for (int turn = 0; turn < 3 * count; ++turn) {
            const int round = std::max(2 * (count - 1), 1), step = turn % round;
            const int expected = count == 1 ? 0 : std::min(step, round - step);
            for (int frame = 0; frame < 60 * 4; ++frame) world.RunFrame();
            ASSERT_NEAR(place(), expected, 1e-3f) << count << " after " << turn;
            for (int frame = 0; frame < 60 * 2; ++frame) world.RunFrame();
        }
        object.Destroy();
    }
}

TEST_F(BoardsTest, TextureHasAStripForEachSponsor) {
    const std::vector<std::string> sponsors{"Northwind", "Orbit Cola", "Halden & Sons"};
    Asset<Picture> shown = Boards::AdvertisementTexture(sponsors);
    const auto load = shown.StartLoading();
    while (!load->IsDone()) world.RunFrame();
    ASSERT_TRUE(shown.Get());
    const Picture& strip = *shown.Get();
    const auto blank = Boards::PlaceholderTexture(sponsors.size());
    const int height = strip.height / int(sponsors.size());
    for (int i = 0; i < int(sponsors.size()); ++i) {
        int letters = 0;
        const Color ground = strip.GetPixel(2, height * i + 2);
        EXPECT_EQ(ground, blank->GetPixel(0, blank->height / int(sponsors.size()) * i))
            << "the background should have the same colour as the placeholder";
        for (int x = 0; x < strip.width; ++x) {
            const Color found = strip.GetPixel(x, height * i + height / 2);
            letters += std::abs(found.r - ground.r) + std::abs(found.b - ground.b) > 0.2f;
        }
        EXPECT_GT(letters, strip.width / 10) << sponsors[size_t(i)];
        EXPECT_LT(letters, strip.width / 2) << sponsors[size_t(i)];
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
