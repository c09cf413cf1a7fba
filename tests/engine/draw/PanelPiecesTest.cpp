#include <gtest/gtest.h>

#include "engine/draw/paint/PanelPieces.h"

using namespace Corvane::Engine;

namespace {

float SizeOf(std::span<const QuadVertex> quads) {
    float sum = 0;
    for (size_t i = 0; i < quads.size(); i += 4) {
        const Vec3 across = quads[i + 2].position - quads[i].position;
        const Vec3 other = quads[i + 3].position - quads[i + 1].position;
        sum += std::abs(across.x * other.y - across.y * other.x) / 2;
    }
    return sum;
}

TEST(PanelPiecesTest, MiddleAndEdgesCoverTheWholePanel) {
    constexpr float kEdge = 3 + 4;  // of a panel without an outline and with sharp corners
    const struct {
        const char* what;
        Vec2 size;
        std::array<Vec2, 4> uvs;
        float share;  // the middle's part of the quad
    } cases[] = {
        {"a panel with room for its shadow",
         {100 + 2 * kEdge, 60 + 2 * kEdge},
         {{{-100, -60}, {-100, 60}, {100, 60}, {100, -60}}},
         0.25f},
        {"a slice of a hill, whose gradient runs down",
         {40 + 2 * kEdge, 1e5f},
         {{{40, 0}, {-40, 0}, {-40, 0}, {40, 0}}},
         0.5f},
        {"a slice that lies beyond the middle", {40 + 2 * kEdge, 60}, {{{30, -30}, {30, 30}, {50, 30}, {50, -30}}}, 0},
        {"a panel that is all edge", {10, 60}, {{{-5, -30}, {-5, 30}, {5, 30}, {5, -30}}}, 0},
    };
    const std::array<Vec3, 4> corners{{{100, 40, 0}, {110, 100, 0}, {210, 120, 0}, {200, 60, 0}}};
    for (const bool hasGloss : {false, true}) {
        for (const auto& [what, size, uvs, share] : cases) {
            QuadBatch panel;
            panel.panelSize = size;
            panel.panelStyle.topColor = {1, 0, 0, 1};
            panel.panelStyle.glossStrength = hasGloss ? 0.2f : 0;
            for (size_t i = 0; i < 4; ++i) panel.vertices.push_back({corners[i], uvs[i], Color()});
            PanelPieces pieces;
            pieces.Divide(panel);
            const float whole = SizeOf(panel.vertices);
            EXPECT_NEAR(SizeOf(pieces.Interior()), whole * share, 1) << what;
            EXPECT_NEAR(SizeOf(pieces.Interior()) + SizeOf(pieces.Edges()), whole, 1) << what;
        }
    }
}

}  // namespace
