#include <gtest/gtest.h>

#include "engine/draw/MeshParts.h"

using namespace Corvane::Engine;

namespace {

/// The volume of a closed mesh. It is only correct if all triangles face outwards.
float Volume(const Mesh& mesh) {
    float volume = 0;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const auto corner = [&](size_t index) { return mesh.vertices[mesh.indices[i + index]].position; };
        volume += glm::dot(corner(0), glm::cross(corner(1), corner(2))) / 6;
    }
    return volume;
}

TEST(MeshParts, AreClosedAndFaceOutwards) {
    constexpr int kSegments = 100;
    Mesh cylinder, prism, tube;
    const MeshParts::Ring circles[] = {{0, 1, {}}, {2, 1, {}}, {2, 4, {}}, {0, 4, {}}};
    MeshParts::AddLathe(cylinder, circles, kSegments);
    EXPECT_NEAR(Volume(cylinder), 12 * kPi, 0.1f);

    const Vec2 rings[] = {{0, 1}, {2, 1}, {2, 4}, {0, 7}}, square[] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
    MeshParts::AddFacets(prism, rings, square);
    EXPECT_NEAR(Volume(prism), 4 * 4 * 3 + 4 * 4 * 3 / 3, 0.01f) << "a cuboid below a pyramid";

    const Vec2 points[] = {{3, 0}, {3, 2}, {3, 5}};
    MeshParts::AddTube(tube, points, 0.5f, kSegments);
    EXPECT_NEAR(Volume(tube), 0.25f * 5 * kPi, 0.01f);
}

}  // namespace
