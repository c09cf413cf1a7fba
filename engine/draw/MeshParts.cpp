#include "engine/draw/MeshParts.h"

namespace Corvane::Engine::MeshParts {

namespace {

void Append(Mesh& mesh, Mesh part, const Mat4& transform, Color color) {
    for (MeshVertex& vertex : part.vertices) vertex.color = color;
    mesh.Append(part, transform);
}

/// Adds the surface between successive rings of vertices, which begin at the vertex `first`.
void ConnectRings(Mesh& mesh, size_t first, int segments) {
    const auto addTriangle = [&](uint32_t a, uint32_t b, uint32_t c) {
        const auto positionOf = [&](uint32_t i) { return mesh.vertices[i].position; };
        const Vec3 normal = glm::cross(positionOf(b) - positionOf(a), positionOf(c) - positionOf(a));
        if (glm::dot(normal, normal) < 1e-9f) return;  // degenerate triangle at the tip of a surface
        const bool isClockwise = glm::dot(normal, mesh.vertices[a].normal + mesh.vertices[c].normal) > 0;
        mesh.indices.insert(mesh.indices.end(), {a, isClockwise ? b : c, isClockwise ? c : b});
    };
    const auto count = uint32_t(segments);
    for (auto ring = uint32_t(first); ring + count < uint32_t(mesh.vertices.size()); ring += count) {
        for (uint32_t step = 0; step < count; ++step) {
            const uint32_t here = ring + step, next = ring + (step + 1) % count;
            addTriangle(here, next, next + count);
            addTriangle(here, next + count, here + count);
        }
    }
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
    const size_t first = mesh.vertices.size();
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
    ConnectRings(mesh, first, segments);
}

void AddTube(Mesh& mesh, std::span<const Vec2> points, float radius, int segments) {
    const size_t first = mesh.vertices.size(), last = points.size() - 1;
    for (size_t i = 0; i <= last; ++i) {
        const Vec3 along(Normalized(points[std::min(i + 1, last)] - points[i ? i - 1 : 0]), 0);
        const Quat rotation = LookRotation(along, kForward);
        // `end` is -1 or 1 in the middle of the flat face that closes the start or the end, and otherwise 0.
        const auto addRing = [&](float ringRadius, float end) {
            for (int step = 0; step < segments; ++step) {
                const float angle = 2 * kPi * float(step) / float(segments);
                const Vec3 out = rotation * Vec3(std::cos(angle), std::sin(angle), 0);
                mesh.vertices.push_back(
                    {Vec3(points[i], 0) + out * ringRadius, end == 0 ? out : along * end, {}, {}, {}, {}});
            }
        };
        if (i == 0) addRing(0, -1);
        addRing(radius, 0);
        if (i == last) addRing(0, 1);
    }
    ConnectRings(mesh, first, segments);
}

void AddFacets(Mesh& mesh, std::span<const Vec2> rings, std::span<const Vec2> outline) {
    const auto cornerAt = [](Vec2 ring, Vec2 corner) { return Vec3(corner.x * ring.x, ring.y, corner.y * ring.x); };
    for (size_t i = 0; i + 1 < rings.size(); ++i) {
        const Vec2 profile = rings[i + 1] - rings[i];
        // Begin each face at its longer edge, because the other one may be a single point.
        const Vec2 wide = rings[profile.x > 0 ? i + 1 : i], narrow = rings[profile.x > 0 ? i : i + 1];
        for (size_t corner = 0; corner < outline.size(); ++corner) {
            const Vec2 start = outline[corner], end = outline[(corner + 1) % outline.size()];
            Vec2 out = Normalized(Vec2(end.y - start.y, start.x - end.x));
            if (glm::dot(out, start) < 0) out = -out;
            const Vec3 normal(out.x * profile.y, -profile.x * glm::dot(out, start), out.y * profile.y);
            AddQuad(mesh, {cornerAt(wide, start), cornerAt(wide, end), cornerAt(narrow, end), cornerAt(narrow, start)},
                    Normalized(normal));
        }
    }
}

}  // namespace Corvane::Engine::MeshParts
