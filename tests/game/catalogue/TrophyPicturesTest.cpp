// The rendered pictures of trophies.

#include <gtest/gtest.h>

#include "game/catalogue/modes/TrophyDatabase.h"

using namespace Corvane::KeldarFootball;

namespace {

class TrophyPictures : public testing::Test {
protected:
    // Loads the picture at the asset's address and finishes the work at once; null means that no
    // factory could be made for that address, so callers have to check the result.
    std::shared_ptr<const Picture> Render(const Asset<Picture>& picture) {
        const auto make = AssetLoader<Picture>::CreateFactory(world.GetService<Content>(), picture.Address());
        return make ? make().Finish() : nullptr;
    }
    World world;
};

float Brightness(const Picture& picture, int x, int y) {
    const Color color = picture.GetPixel(x, y);
    // Weighting by alpha makes a transparent pixel count as black, whatever colour it stores.
    return (color.r + color.g + color.b) / 3 * color.a;
}

/// The mean of `valueAt(x, y)` over some pixels of a picture.
template <class ValueAt>
float Mean(const Picture& picture, ValueAt valueAt) {
    constexpr int kStep = 4;
    float sum = 0;
    for (int y = 0; y < picture.height; y += kStep) {
        for (int x = 0; x < picture.width; x += kStep) sum += valueAt(x, y);
    }
    // Each sample stands for 4 x 4 pixels: a 64 x 64 picture gives 256 samples, and 256 * 16 /
    // 4096 is 1.
    return sum * kStep * kStep / float(picture.PixelCount());
}

TEST_F(TrophyPictures, AreDistinguishableWhileLocked) {
    std::map<std::string, std::shared_ptr<const Picture>> lockedPictures;
    for (const TrophyDefinition& trophy : Database::Get<TrophyDatabase>().AllTrophies()) {
        SCOPED_TRACE(trophy.trophyName);
        const auto won = Render(trophy.trophyUnlockedSprite), locked = Render(trophy.trophyLockedSprite);
        ASSERT_TRUE(won && locked);
        const auto meanBrightness = [](const Picture& picture) {
            return Mean(picture, [&](int x, int y) { return Brightness(picture, x, y); });
        };
        EXPECT_LT(meanBrightness(*locked), meanBrightness(*won) * 0.8f);
        // Walks along all four edges with one index, which presumes a square picture.
        for (int i = 0; i < won->width; ++i) {
            const int last = won->width - 1;
            for (const Color edge :
                 {won->GetPixel(i, 0), won->GetPixel(i, last), won->GetPixel(0, i), won->GetPixel(last, i)})
                ASSERT_EQ(edge.a, 0) << "the trophy is larger than its picture";
        }
        for (const auto& [name, other] : lockedPictures) {
            const float difference = Mean(*locked, [&, &other = *other](int x, int y) {
                // Both pictures are read at the same coordinates, so they need the same size.
                // Pixels transparent in both add nothing but still count in the mean.
                return std::abs(Brightness(*locked, x, y) - Brightness(other, x, y));
            });
            EXPECT_GT(difference, 0.02f) << "looks like " << name;
        }
        // Stored after the comparison, so a picture meets only those of earlier trophies and not
        // itself.
        lockedPictures[trophy.trophyName] = locked;
    }
}

TEST_F(TrophyPictures, ExistForEachModel) {
    for (const char* address : {"trophies/victoria", "trophies/victoria_locked"})
        EXPECT_TRUE(Asset<Picture>(address).Exists()) << address;
    // An empty or unknown model must not resolve, with or without the suffix.
    for (const char* address : {"trophies/", "trophies/none", "trophies/_locked"})
        EXPECT_FALSE(Asset<Picture>(address).Exists()) << address;
}

}  // namespace
