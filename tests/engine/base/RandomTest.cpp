#include <algorithm>
#include <limits>
#include <numeric>
#include <vector>

#include <gtest/gtest.h>

#include "engine/base/Random.h"

using namespace Corvane::Engine;

namespace {

TEST(Random, RestoresASavedState) {
    Random random(7), same(7), other(8);
    EXPECT_EQ(random.NextUint32(), same.NextUint32());
    EXPECT_NE(random.NextUint32(), other.NextUint32());
    const Random::State state = random.GetState();
    const uint32_t next = random.NextUint32();
    random.SetState(state);
    EXPECT_EQ(random.NextUint32(), next);
}

TEST(Random, SeedsAlwaysGiveTheSameNumbers) {
    Random random(1);
    EXPECT_EQ((std::vector{random.NextUint32(), random.NextUint32(), random.NextUint32()}),
              (std::vector<uint32_t>{3019019077u, 2235252202u, 3702684899u}));
}

TEST(Random, RangesStayWithinTheirBounds) {
    Random random;
    std::vector<int> counts(5);
    for (int i = 0; i < 50000; ++i) ++counts.at(size_t(random.Range(-2, 3) + 2));
    for (const int count : counts) EXPECT_NEAR(count, 10000, 500);
    EXPECT_EQ(random.Range(4, 4), 4);
    EXPECT_EQ(random.Range(4, 1), 4);
    constexpr int kLeast = std::numeric_limits<int>::min(), kMost = std::numeric_limits<int>::max();
    for (int i = 0; i < 1000; ++i) EXPECT_LT(random.Range(kLeast, kMost), kMost);

    float least = 10, most = 0;
    for (int i = 0; i < 50000; ++i) {
        const float value = random.Range(2.0f, 3.0f);
        least = std::min(least, value);
        most = std::max(most, value);
    }
    EXPECT_GE(least, 2);
    EXPECT_LE(most, 3);
    EXPECT_NEAR(most - least, 1, 0.001f);
}

TEST(Random, ShufflingKeepsAllItems) {
    Random random;
    std::vector<int> items(52), first(52);
    std::iota(items.begin(), items.end(), 0);
    first = items;
    random.Shuffle(std::span(items));
    EXPECT_NE(items, first);
    EXPECT_TRUE(std::ranges::is_permutation(items, first));
}

}  // namespace
