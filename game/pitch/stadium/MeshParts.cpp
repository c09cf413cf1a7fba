#include "game/pitch/stadium/MeshParts.h"

namespace Corvane::KeldarFootball::MeshParts {

namespace {

void Append(Mesh& mesh, Mesh part, const Mat4& transform, Color color) {
    for (MeshVertex& vertex : part.vertices) vertex.color = color;
    mesh.Append(part, transform);
}

}  // namespace

void AddQuad(Mesh& mesh, const std::array<Vec3, 4>& corners, Vec3 normal, Color color) {
    const auto first = uint32_t(mesh.vertices.size());
    for (const Vec3 corner : corners) mesh.vertices.push_back({corner, normal, {}, color, {}, {}});
    const bool isClockwise = glm::dot(glm::cross(corners[1] - corners[0], corners[2] - corners[0]), normal) > 0;
    for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) {
        mesh.indices.push_back(first + (isClockwise ? corner : 3 - corner));
    }
}

void AddBox(Mesh& mesh, Vec3 center, Vec3 size, Quat rotation, Color color) {
    Append(mesh, Mesh::Box(size), Compose(center, rotation, kOne), color);
}

void AddCylinder(Mesh& mesh, Vec3 from, Vec3 to, float radius, int segments, Color color) {
    const Quat rotation = LookRotation(to - from) * FromEuler({90, 0, 0});
    Append(mesh, Mesh::Cylinder(radius, glm::distance(from, to), segments), Compose((from + to) * 0.5f, rotation, kOne),
           color);
}

void AddLathe(Mesh& mesh, std::span<const Ring> rings, int segments) {
    const auto first = uint32_t(mesh.vertices.size());
    const auto count = uint32_t(segments);
    for (size_t i = 0; i < rings.size(); ++i) {
        const Ring &below = rings[i ? i - 1 : 0], &above = rings[std::min(i + 1, rings.size() - 1)];
        const Vec2 slope = Normalized(Vec2(above.height - below.height, below.radius - above.radius));
        for (int step = 0; step < segments; ++step) {
            const Vec3 out = DirectionFromYaw(360.0f * float(step) / float(segments));
            mesh.vertices.push_back({out * rings[i].radius + kUp * rings[i].height,
                                     out * slope.x + kUp * slope.y,
                                     {},
                                     rings[i].color,
                                     {},
                                     {}});
        }
    }
    const auto addTriangle = [&](uint32_t a, uint32_t b, uint32_t c) {
        const auto positionOf = [&](uint32_t i) { return mesh.vertices[i].position; };
        const Vec3 normal = glm::cross(positionOf(b) - positionOf(a), positionOf(c) - positionOf(a));
        if (glm::dot(normal, normal) < 1e-9f) return;  // degenerate triangle at the tip of a surface
        const bool isClockwise = glm::dot(normal, mesh.vertices[a].normal + mesh.vertices[c].normal) > 0;
        mesh.indices.insert(mesh.indices.end(), {a, isClockwise ? b : c, isClockwise ? c : b});
    };
    for (uint32_t ring = 0; ring + 1 < uint32_t(rings.size()); ++ring) {
        for (uint32_t step = 0; step < count; ++step) {
            const uint32_t here = first + ring * count + step, next = first + ring * count + (step + 1) % count;
            addTriangle(here, next, next + count);
            addTriangle(here, next + count, here + count);
        }
    }
}

}  // namespace Corvane::KeldarFootball::MeshParts
