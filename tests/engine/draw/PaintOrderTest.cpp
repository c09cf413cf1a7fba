#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "engine/draw/paint/PaintOrder.h"

using namespace Corvane::Engine;

namespace {

class PaintOrderTest : public testing::Test {
protected:
    /// Adds a panel of the given style, or a text for kText.
    void Add(const Rect& covers, float style) {
        QuadBatch& quads = canvas.drawList.AddBatch(style > 0 ? QuadBatch::Kind::Panel : QuadBatch::Kind::Text);
        quads.panelStyle.radius = style;
        quads.coveredArea = covers;
    }
    size_t CountBatches() {
        BatchQuads(canvas, placed);
        return placed.back().batchIndex + 1;
    }
    static constexpr float kText = 0, kCell = 1, kBadge = 2;
    PaintedCanvas canvas;
    std::vector<BatchedQuads> placed;
};

TEST_F(PaintOrderTest, ListRowsAreDrawnInFewBatches) {
    for (int row = 0; row < 10; ++row) {
        const float top = float(row) * 100;
        Add({{0, top}, {500, 90}}, kCell);
        Add({{20, top + 20}, {200, 50}}, kText);
        Add({{400, top + 20}, {50, 50}}, kBadge);
        Add({{410, top + 30}, {30, 30}}, kText);
    }
    EXPECT_EQ(CountBatches(), 4u) << "a text on a badge must be drawn after the badge";
}

TEST_F(PaintOrderTest, OverlappingQuadsKeepTheirOrder) {
    Random random;
    for (uint64_t seed = 1; seed <= 50; ++seed) {
        random.Seed(seed);
        canvas.drawList.Clear();
        for (int i = 0; i < 60; ++i) {
            const Vec2 at(random.Range(0.0f, 100.0f), random.Range(0.0f, 100.0f));
            Add({at, {random.Range(1.0f, 30.0f), random.Range(1.0f, 30.0f)}}, float(random.Range(0, 4)));
        }
        EXPECT_LT(CountBatches(), 40u);
        ASSERT_EQ(placed.size(), canvas.drawList.size());
        for (size_t later = 0; later < placed.size(); ++later) {
            for (size_t sooner = 0; sooner < later; ++sooner) {
                const Rect &a = placed[sooner].quads->coveredArea, &b = placed[later].quads->coveredArea;
                const Vec2 shared = glm::min(a.Max(), b.Max()) - glm::max(a.min, b.min);
                if (shared.x <= 0 || shared.y <= 0) continue;
                ASSERT_LT(placed[sooner].quads, placed[later].quads) << "seed " << seed;
            }
        }
    }
}

}  // namespace
