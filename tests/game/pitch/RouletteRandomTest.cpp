#include <gtest/gtest.h>

#include "game/pitch/contracts/RouletteRandom.h"

namespace Corvane::KeldarFootball {

namespace {

void Fill(RouletteRandom& roulette, std::initializer_list<std::pair<int, int>> items) {
    roulette.Clear();
    for (const auto& [id, chance] : items) roulette.AddItem(id, chance);
    roulette.AfterClear();
}

double ShareOf(int id, const RouletteRandom& roulette) {
    constexpr int kDraws = 20000;
    Random random(7);
    int hits = 0;
    for (int i = 0; i < kDraws; ++i) hits += roulette.GetRandomItem(random) == id;
    return double(hits) / kDraws;
}

TEST(RouletteRandom, KeepsTheFirstChanceOfAnId) {
    RouletteRandom roulette(-1);
    Fill(roulette, {{1, 30}, {2, 10}});
    EXPECT_NEAR(ShareOf(1, roulette), 0.75, 0.02);
    Fill(roulette, {{1, 5}, {3, 10}});
    EXPECT_NEAR(ShareOf(1, roulette), 0.75, 0.02);
    EXPECT_EQ(ShareOf(2, roulette), 0);
    Fill(roulette, {{3, 10}});
    Fill(roulette, {{1, 5}, {3, 10}});
    EXPECT_NEAR(ShareOf(1, roulette), 1 / 3.0, 0.02);
}

TEST(RouletteRandom, FallsBackWhenNothingCanBeDrawn) {
    RouletteRandom roulette(-1);
    Fill(roulette, {{4, 10}});
    EXPECT_EQ(ShareOf(4, roulette), 1);
    Fill(roulette, {});
    EXPECT_EQ(ShareOf(-1, roulette), 1);
    Fill(roulette, {{4, 0}, {5, -3}});
    EXPECT_EQ(ShareOf(-1, roulette), 1);
    Fill(roulette, {{4, 0}, {6, 2}});
    EXPECT_EQ(ShareOf(6, roulette), 1);
}

}  // namespace

}  // namespace Corvane::KeldarFootball
