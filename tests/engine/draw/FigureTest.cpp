#include "engine/draw/Figure.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/draw/Effects.h"
#include "engine/scene/World.h"

using namespace Corvane::Engine;

namespace {

/// Every edge belongs to two triangles that run along it in opposite directions.
bool IsClosed(const Mesh& mesh) {
    std::map<std::pair<uint32_t, uint32_t>, int> edges;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        for (size_t c = 0; c < 3; ++c) ++edges[{mesh.indices[i + c], mesh.indices[i + (c + 1) % 3]}];
    }
    return std::ranges::all_of(edges, [&](const auto& edge) {
        return edge.second == 1 && edges.contains({edge.first.second, edge.first.first});
    });
}

float Volume(const Mesh& mesh) {
    float volume = 0;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const auto at = [&](size_t corner) { return mesh.vertices[mesh.indices[i + corner]].position; };
        volume += glm::dot(at(0), glm::cross(at(1), at(2))) / 6;
    }
    return volume;
}

TEST(Sculpture, MakesAClosedSolidOfTheRightSize) {
    Sculpture ball(0.1f);
    ball.AddEllipsoid({1, 2, 3}, {1, 1, 1}, Bone::Head);
    const Mesh whole = ball.Build(0.1f);
    EXPECT_TRUE(IsClosed(whole));
    EXPECT_NEAR(Volume(whole), 4.0f / 3 * kPi, 0.1f) << "seen from outside it runs clockwise";
    ball.Cut({1, 2, 3}, kUp);
    const Mesh half = ball.Build(0.1f);
    EXPECT_TRUE(IsClosed(half));
    EXPECT_NEAR(Volume(half), 2.0f / 3 * kPi, 0.1f);
    EXPECT_NEAR(half.GetBounds().max.y, 2, 0.06f);
}

TEST(Sculpture, SimpleShapesLookOutwards) {
    for (const Mesh& mesh : {Mesh::Box({1, 2, 3}), Mesh::Sphere(1), Mesh::Capsule(0.5f, 3), Mesh::Cylinder(1, 2)}) {
        EXPECT_GT(Volume(mesh), 0.5f);
        for (size_t i = 0; i < mesh.indices.size(); i += 3) {
            const auto& a = mesh.vertices[mesh.indices[i]];
            const auto& b = mesh.vertices[mesh.indices[i + 1]];
            const auto& c = mesh.vertices[mesh.indices[i + 2]];
            const Vec3 face = glm::cross(b.position - a.position, c.position - a.position);
            ASSERT_GE(glm::dot(face, a.normal + b.normal + c.normal), -1e-6f);
        }
    }
}

TEST(Figure, KeepsWithinItsBudget) {
    FigureShape shape;
    shape.hasGloves = true;
    shape.beard = 1;
    const Figure near = BuildFigure(shape), far = BuildFigure(shape, FigureDetail::Far);
    EXPECT_EQ(near.parts.size(), size_t(kFigureParts - 1));
    EXPECT_NEAR(near.mesh.GetBounds().max.y, 4.2f, 0.25f);
    EXPECT_NEAR(near.mesh.GetBounds().min.y, 0, 0.05f);
    EXPECT_LT(near.mesh.indices.size() / 3, 8000u);
    EXPECT_LT(far.mesh.indices.size() / 3, 1600u);
    for (const MeshVertex& vertex : near.mesh.vertices) {
        const auto& w = vertex.weights;
        ASSERT_EQ(w[0] + w[1] + w[2] + w[3], 255);
    }
}

TEST(Figure, EveryHairCutAndBeardIsThere) {
    for (int cut = 1; cut <= FigureShape::kHairCuts; ++cut) {
        FigureShape shape;
        shape.hair = cut;
        const Mesh hair = BuildFigurePart(FigurePart::Hair, shape, FigureDetail::Far);
        EXPECT_GT(hair.vertices.size(), 40u) << cut;
    }
    for (int cut = 1; cut <= FigureShape::kBeards; ++cut) {
        FigureShape shape;
        shape.beard = cut;
        EXPECT_FALSE(BuildFigurePart(FigurePart::Beard, shape, FigureDetail::Far).vertices.empty()) << cut;
    }
}

TEST(Effects, ParticlesEndWithoutAPicture) {
    World world;
    auto& particles = world.Create("p").Add<Particles>();
    particles.Stop();
    particles.delay = 0.2f;
    particles.duration = 0.5f;
    particles.burst = 10;
    particles.life = {0.3f, 0.6f};
    const auto chance = world.random.Save();
    particles.Play();
    size_t most = 0;
    int frames = 0;
    for (; particles.AnyAlive() && frames < 1000; ++frames) {
        world.RunFrame();
        most = std::max(most, particles.Alive().size());
        if (frames < 6) {
            EXPECT_TRUE(particles.Alive().empty()) << "it waits for its delay";
        }
    }
    EXPECT_GE(most, 10u);
    EXPECT_NEAR(frames / 60.0, 1.2, 0.2);
    EXPECT_EQ(world.random.Save(), chance) << "looks do not change what happens in play";
}

}  // namespace
