#include "game/pitch/ball/BallLook.h"

#include "engine/draw/Models.h"
#include "game/foundation/basics/Core.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<BallLook> kRegistered;

/// The corners of an icosahedron: the middles of the patches.
std::array<Vec3, 12> PatchCenters() {
    const float golden = std::numbers::phi_v<float>;
    std::array<Vec3, 12> centers;
    size_t next = 0;
    for (const float a : {-1.0f, 1.0f}) {
        for (const float b : {-golden, golden}) {
            for (const Vec3 center : {Vec3(0, a, b), Vec3(a, b, 0), Vec3(b, 0, a)})
                centers[next++] = Normalized(center);
        }
    }
    return centers;
}

/// Below 0 inside a patch: a pentagon whose corners point at the neighbouring ones.
float DistanceToPatch(Vec3 direction, const std::array<Vec3, 12>& centers) {
    constexpr float kInnerRadius = 0.29f;
    const auto near = std::ranges::max_element(centers, {}, [&](Vec3 c) { return glm::dot(c, direction); });
    float distance = -1;
    for (const Vec3 other : centers) {
        const float closeness = glm::dot(*near, other);
        if (closeness < 0 || closeness > 0.9f) continue;  // only its five neighbours
        const Vec3 away = -Normalized(other - *near * closeness);
        distance = std::max(distance, glm::dot(direction, away) - kInnerRadius);
    }
    return distance;
}

}  // namespace

void BallLook::Describe(Type<BallLook>& type) {
    type.Field("radius", &BallLook::radius);
    type.Field("leather", &BallLook::leather);
    type.Field("patches", &BallLook::patches);
}

void BallLook::OnCreate() {
    constexpr int kSegments = 80;  // fine enough for the edges of the patches
    constexpr float kSoftEdge = 0.03f;
    const auto centers = PatchCenters();
    auto mesh = std::make_shared<Mesh>(Mesh::Sphere(radius, kSegments));
    for (MeshVertex& vertex : mesh->vertices) {
        vertex.color = Lerp(patches, leather, DistanceToPatch(vertex.normal, centers) / kSoftEdge + 0.5f);
    }
    Model& model = GetObject().Add<Model>();
    model.mesh = std::move(mesh);
    model.outline = 0.03f;
    model.outlineColor = Core::OutlineColorGame;
}

}  // namespace Corvane::KeldarFootball
