#include <map>

#include <gtest/gtest.h>

#include "engine/draw/people/Sculpt.h"

using namespace Corvane::Engine;

namespace {

/// True if every edge belongs to two triangles that run along it in opposite directions. Vertices at one position count
/// as one.
bool IsClosed(const Mesh& mesh) {
    std::map<std::array<int, 3>, int> places;
    std::map<std::pair<int, int>, int> edges;
    const auto placeOf = [&](size_t index) {
        const glm::ivec3 at(glm::round(mesh.vertices[mesh.indices[index]].position * 1e4f));
        return places.emplace(std::array{at.x, at.y, at.z}, int(places.size())).first->second;
    };
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        for (size_t c = 0; c < 3; ++c) ++edges[{placeOf(i + c), placeOf(i + (c + 1) % 3)}];
    }
    return std::ranges::all_of(edges, [&](const auto& edge) {
        return edge.second == 1 && edges.contains({edge.first.second, edge.first.first});
    });
}

/// Positive if the triangles run clockwise as seen from outside.
float Volume(const Mesh& mesh) {
    float volume = 0;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const auto at = [&](size_t corner) { return mesh.vertices[mesh.indices[i + corner]].position; };
        volume += glm::dot(at(0), glm::cross(at(1), at(2))) / 6;
    }
    return volume;
}

/// True if every triangle faces the same way as its normals.
bool FacesOutwards(const Mesh& mesh) {
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const auto& a = mesh.vertices[mesh.indices[i]];
        const auto& b = mesh.vertices[mesh.indices[i + 1]];
        const auto& c = mesh.vertices[mesh.indices[i + 2]];
        const Vec3 face = glm::cross(b.position - a.position, c.position - a.position);
        if (glm::dot(face, a.normal + b.normal + c.normal) < -1e-6f) return false;
    }
    return true;
}

constexpr Vec3 kCenter{1, 2, 3};

ControlCage::CrossSection SectionAt(ControlCage& cage, float height) {
    return cage.Add(kCenter + kUp * height, kRight * 0.4f, kForward * 0.4f);
}

TEST(Sculpture, MeshesABall) {
    DistanceField ball(0.1f);
    ball.AddEllipsoid(kCenter, kOne, Bone::Head);
    ControlCage cage;
    const auto low = SectionAt(cage, -0.5f), middle = SectionAt(cage, 0), high = SectionAt(cage, 0.5f);
    cage.ConnectSections(high, middle);
    cage.ConnectSections(low, middle);
    const Mesh mesh = ball.BuildMesh(cage, 3);
    EXPECT_TRUE(IsClosed(mesh)) << "the mesh has a gap between two blocks";
    EXPECT_TRUE(FacesOutwards(mesh));
    EXPECT_NEAR(Volume(mesh), 4.0f / 3 * kPi, 0.1f);
    for (const MeshVertex& vertex : mesh.vertices) ASSERT_NEAR(glm::distance(vertex.position, kCenter), 1, 0.01f);
}

/// Shapes that are too far away to matter are skipped, but never the nearest one, from inside or outside.
TEST(Sculpture, MeasuresTheDistanceToTheNearestShape) {
    constexpr float kBlend = 0.1f, kMost = 0.4f;
    DistanceField whole(kBlend);
    std::vector<DistanceField> alone(3, DistanceField(kBlend));
    for (DistanceField* solid : {&whole, &alone[0]}) solid->AddRoundedCone(-kRight, kRight, 0.5f, 0.1f, Bone::Spine);
    for (DistanceField* solid : {&whole, &alone[1]}) solid->AddEllipsoid(kUp * 0.4f, {0.9f, 0.1f, 0.4f}, Bone::Head);
    for (DistanceField* solid : {&whole, &alone[2]})
        solid->AddRoundedCone(kUp * 1.2f, kUp * 2.0f, 0.1f, 0.3f, Bone::Neck);
    const Bounds box{{-1.5f, 0.5f, -1}, {0, 1.5f, 1}};
    const DistanceField part = whole.SubsetNear(box, kMost);
    for (float x = -2; x < 2; x += 0.17f) {
        for (float y = -1; y < 3; y += 0.13f) {
            for (float z = -1; z < 1; z += 0.19f) {
                const Vec3 at(x, y, z);
                float nearest = 1e9f;
                for (const DistanceField& solid : alone) nearest = std::min(nearest, solid.DistanceAt(at));
                const float distance = whole.DistanceAt(at);
                ASSERT_LE(distance, nearest);
                ASSERT_GE(distance, nearest - kBlend);
                if (!box.Contains(at)) continue;
                if (distance < kMost)
                    ASSERT_EQ(part.DistanceAt(at), distance);
                else
                    ASSERT_GE(part.DistanceAt(at), kMost);
            }
        }
    }
}

TEST(Sculpture, CutsFlatWithASharpEdge) {
    DistanceField ball(0.1f);
    ball.AddEllipsoid(kCenter, kOne, Bone::Head);
    for (const bool isOpen : {false, true}) {
        ControlCage cage;
        const auto low = SectionAt(cage, -0.5f), middle = SectionAt(cage, 0);
        cage.ConnectSections(low, middle);
        cage.CapSection(middle, isOpen);
        const Mesh half = ball.BuildMesh(cage, 3);
        EXPECT_TRUE(FacesOutwards(half));
        EXPECT_NEAR(half.GetBounds().max.y, kCenter.y, 1e-4f);
        EXPECT_EQ(IsClosed(half), !isOpen);
        if (!isOpen) {
            EXPECT_NEAR(Volume(half), 2.0f / 3 * kPi, 0.1f);
        }
        for (const MeshVertex& vertex : half.vertices) {
            if (vertex.position.y < kCenter.y - 1e-4f) continue;
            ASSERT_TRUE(vertex.normal.y > 0.999f || std::abs(vertex.normal.y) < 0.05f)
                << "each vertex normal points along the flat end or the side";
        }
    }
}

TEST(Sculpture, VerticesBetweenBonesFollowBoth) {
    DistanceField arm(0.05f, 0.1f);
    arm.AddRoundedCone({0, 0, 0}, {0, 1, 0}, 0.1f, 0.1f, Bone::RightForearm);
    arm.AddRoundedCone({0, 1, 0}, {0, 2, 0}, 0.1f, 0.1f, Bone::RightUpperArm);
    const auto shareOf = [&](float height, Bone bone) {
        const MeshVertex vertex = arm.VertexAt({0.1f, height, 0});
        int sum = 0, share = 0;
        for (size_t i = 0; i < 4; ++i) {
            sum += vertex.weights[i];
            if (vertex.bones[i] == int(bone)) share += vertex.weights[i];
        }
        EXPECT_EQ(sum, 255);
        return float(share) / 255;
    };
    EXPECT_EQ(shareOf(0.5f, Bone::RightForearm), 1);
    EXPECT_NEAR(shareOf(1, Bone::RightForearm), 0.5f, 0.01f);
    EXPECT_GT(shareOf(1.1f, Bone::RightUpperArm), 0.6f);
    EXPECT_EQ(shareOf(1.5f, Bone::RightUpperArm), 1);
}

TEST(Mesh, SimpleShapesFaceOutwards) {
    for (const Mesh& mesh : {Mesh::Box({1, 2, 3}), Mesh::Sphere(1), Mesh::Capsule(0.5f, 3), Mesh::Cylinder(1, 2)}) {
        EXPECT_GT(Volume(mesh), 0.5f);
        EXPECT_TRUE(FacesOutwards(mesh));
    }
}

}  // namespace
