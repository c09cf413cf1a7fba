#include "game/pitch/ball/BallAppearance.h"

#include "engine/draw/Models.h"
#include "game/catalogue/Balls.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<BallAppearance> kBallAppearance;

constexpr int kSubdivisions = 12;                      // subdivisions of each icosahedron edge
constexpr int kPatchSubdivisions = kSubdivisions / 3;  // subdivisions from a corner to the edge of its patch
constexpr float kSeamBlend = 0.28f;                    // share of the patch colour in the colour of the seams

/// Adds a face of the icosahedron, subdivided and projected onto the sphere. The outlines of the patches run along
/// triangle edges, so they stay sharp in close-ups.
void AddFace(Mesh& mesh, const std::array<Vec3, 3>& corners, float radius, Color leather, Color patches) {
    constexpr uint32_t kNone = UINT32_MAX;
    // The index of each vertex, by colour (0 for leather, 1 for patches) and position on the face.
    std::array<std::array<std::array<uint32_t, kSubdivisions + 1>, kSubdivisions + 1>, 2> vertexIndices;
    for (auto& rows : vertexIndices) {
        for (auto& row : rows) row.fill(kNone);
    }
    const auto findOrAddVertex = [&](int a, int b, bool isPatch) {
        uint32_t& index = vertexIndices[isPatch][size_t(a)][size_t(b)];
        if (index != kNone) return index;
        const int c = kSubdivisions - a - b;
        const bool isSeam = a == 0 || b == 0 || c == 0;
        MeshVertex vertex;
        vertex.normal = Normalized(corners[0] * float(a) + corners[1] * float(b) + corners[2] * float(c));
        vertex.position = vertex.normal * radius;
        vertex.color = isPatch ? patches : isSeam ? Lerp(leather, patches, kSeamBlend) : leather;
        mesh.vertices.push_back(vertex);
        return index = uint32_t(mesh.vertices.size() - 1);
    };
    using Steps = std::array<std::array<int, 2>, 3>;
    const auto addTriangle = [&](const Steps& at) {
        // Whether all points of the triangle are near one corner of the face. If so, the triangle is part of the patch
        // around that corner.
        const auto isNear = [&](auto&& stepsTo) {
            return std::ranges::all_of(
                at, [&](const auto& p) { return stepsTo(p[0], p[1]) >= kSubdivisions - kPatchSubdivisions; });
        };
        const bool isPatch = isNear([](int a, int) { return a; }) || isNear([](int, int b) { return b; }) ||
                             isNear([](int a, int b) { return kSubdivisions - a - b; });
        for (const auto& [a, b] : at) mesh.indices.push_back(findOrAddVertex(a, b, isPatch));
    };
    for (int a = 0; a < kSubdivisions; ++a) {
        for (int b = 0; a + b < kSubdivisions; ++b) {
            addTriangle({{{a, b}, {a + 1, b}, {a, b + 1}}});
            if (a + b + 1 < kSubdivisions) addTriangle({{{a + 1, b}, {a + 1, b + 1}, {a, b + 1}}});
        }
    }
}

Mesh MakeBall(float radius, Color leather, Color patches) {
    const auto centers = GetPatchCenters();
    const auto areNeighbours = [](Vec3 a, Vec3 b) { return glm::dot(a, b) > 0; };
    Mesh mesh;
    for (const Vec3 a : centers) {
        for (const Vec3 b : centers) {
            for (const Vec3 c : centers) {
                const bool isFace = a != b && b != c && c != a && areNeighbours(a, b) && areNeighbours(b, c) &&
                                    areNeighbours(c, a) && glm::dot(glm::cross(b - a, c - a), a) > 0;
                const auto rank = [](Vec3 v) { return std::tuple(v.x, v.y, v.z); };
                if (isFace && rank(a) < rank(b) && rank(a) < rank(c))
                    AddFace(mesh, {a, b, c}, radius, leather, patches);
            }
        }
    }
    return mesh;
}

}  // namespace

void BallAppearance::Describe(Type<BallAppearance>& type) {
    type.Fields<&BallAppearance::radius, &BallAppearance::leather, &BallAppearance::patches,
                &BallAppearance::outline>();
}

void BallAppearance::OnCreate() {
    Model& model = GetObject().Add<Model>();
    model.mesh = std::make_shared<const Mesh>(MakeBall(radius, leather, patches));
    model.outlineWidth = 0.03f;
    model.outlineColor = outline;
}

void BallAppearance::SetTint(Color tint) {
    Material& material = GetObject().Get<Model>()->materials[0];
    if (!material.picture.IsSet()) material.color = tint;
}

void BallAppearance::SetCover(const Asset<Picture>& cover) {
    if (cover.IsSet()) StartRoutine(ApplyCover(cover));
}

Routine BallAppearance::ApplyCover(Asset<Picture> cover) {
    const auto load = cover.StartLoading();
    co_await load;
    if (!cover.Get()) co_return;
    constexpr int kSegments = 40;
    Model& model = *GetObject().Get<Model>();
    model.mesh = std::make_shared<const Mesh>(Mesh::Sphere(radius, kSegments));
    model.materials[0].color = {};
    model.materials[0].picture = std::move(cover);
}

}  // namespace Corvane::KeldarFootball
