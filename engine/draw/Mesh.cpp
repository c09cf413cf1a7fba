#include "engine/draw/Mesh.h"

namespace Corvane::Engine {

Bounds Mesh::GetBounds() const {
    if (vertices.empty()) return {};
    Bounds bounds{vertices[0].position, vertices[0].position};
    for (const MeshVertex& vertex : vertices) {
        bounds.min = glm::min(bounds.min, vertex.position);
        bounds.max = glm::max(bounds.max, vertex.position);
    }
    return bounds;
}

void Mesh::ComputeNormals() {
    for (MeshVertex& vertex : vertices) vertex.normal = kZero;
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        MeshVertex &a = vertices[indices[i]], &b = vertices[indices[i + 1]], &c = vertices[indices[i + 2]];
        // The cross product points outwards, because triangles are clockwise and the axes are left-handed. Its length
        // is proportional to the triangle's area, so larger triangles have more influence.
        const Vec3 normal = glm::cross(b.position - a.position, c.position - a.position);
        a.normal += normal;
        b.normal += normal;
        c.normal += normal;
    }
    for (MeshVertex& vertex : vertices) vertex.normal = Normalized(vertex.normal);
}

void Mesh::Append(const Mesh& other, const Mat4& transform) {
    const auto first = uint32_t(vertices.size());
    const glm::mat3 normalMatrix = glm::transpose(glm::inverse(glm::mat3(transform)));
    const bool isMoved = transform != Mat4(1);
    for (MeshVertex vertex : other.vertices) {
        if (isMoved) {
            vertex.position = Vec3(transform * Vec4(vertex.position, 1));
            vertex.normal = normalMatrix * vertex.normal;
        }
        vertex.normal = Normalized(vertex.normal);
        vertices.push_back(vertex);
    }
    const bool isMirrored = glm::determinant(glm::mat3(transform)) < 0;
    for (size_t i = 0; i + 2 < other.indices.size(); i += 3) {
        const size_t second = isMirrored ? 2 : 1;
        for (const size_t corner : {size_t(0), second, 3 - second})
            indices.push_back(first + other.indices[i + corner]);
    }
}

namespace {

/// Builds a mesh from a grid of vertices. `makeVertex` returns the vertex at a position in the grid, from (0, 0) to (1,
/// 1).
template <class Place>
Mesh BuildGrid(int columns, int rows, Place&& makeVertex) {
    Mesh mesh;
    for (int row = 0; row <= rows; ++row) {
        for (int column = 0; column <= columns; ++column) {
            const Vec2 share{float(column) / float(columns), float(row) / float(rows)};
            MeshVertex vertex = makeVertex(share);
            vertex.uv = {share.x, 1 - share.y};
            mesh.vertices.push_back(vertex);
        }
    }
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            const auto at = uint32_t(row * (columns + 1) + column);
            const auto above = at + uint32_t(columns) + 1;
            mesh.indices.insert(mesh.indices.end(), {at, above, above + 1, at, above + 1, at + 1});
        }
    }
    return mesh;
}

/// A point on the horizontal unit circle. `share` is a fraction of a full turn, from 0 to 1.
Vec3 PointOnCircle(float share) { return {std::cos(share * 2 * kPi), 0, std::sin(share * 2 * kPi)}; }

}  // namespace

Mesh Mesh::Plane(Vec2 size, int cells) {
    return BuildGrid(cells, cells, [&](Vec2 share) {
        return MeshVertex{{(share.x - 0.5f) * size.x, 0, (share.y - 0.5f) * size.y}, kUp, {}, {}, {}, {}};
    });
}

Mesh Mesh::Box(Vec3 size) {
    const Mesh side = Plane({1, 1});
    Mesh box;
    for (const Vec3 turn :
         {Vec3(0, 0, 0), Vec3(180, 0, 0), Vec3(-90, 0, 0), Vec3(-90, 90, 0), Vec3(-90, 180, 0), Vec3(-90, 270, 0)}) {
        const Quat rotation = FromEuler(turn);
        box.Append(side, Compose(rotation * (kUp * 0.5f), rotation, kOne));
    }
    for (MeshVertex& vertex : box.vertices) vertex.position *= size;
    return box;
}

Mesh Mesh::Capsule(float radius, float height, int segments) {
    const float straight = std::max(height / 2 - radius, 0.0f);
    const int rings = std::max(segments / 2, 2) | 1;  // odd, so that the straight part has a row of its own
    return BuildGrid(segments, rings, [&](Vec2 share) {
        const float row = share.y * float(rings);
        const bool isUpper = row > float(rings) / 2;
        const float half = float(rings / 2);
        const float angle = (isUpper ? (row - half - 1) / half : row / half - 1) * kPi / 2;
        const Vec3 normal = PointOnCircle(share.x) * std::cos(angle) + kUp * std::sin(angle);
        return MeshVertex{normal * radius + kUp * (isUpper ? straight : -straight), normal, {}, {}, {}, {}};
    });
}

Mesh Mesh::Sphere(float radius, int segments) {
    return BuildGrid(segments, segments / 2, [&](Vec2 share) {
        const float angle = (share.y - 0.5f) * kPi;
        const Vec3 normal = PointOnCircle(share.x) * std::cos(angle) + kUp * std::sin(angle);
        return MeshVertex{normal * radius, normal, {}, {}, {}, {}};
    });
}

Mesh Mesh::Cylinder(float radius, float height, int segments) {
    Mesh mesh = BuildGrid(segments, 1, [&](Vec2 share) {
        const Vec3 normal = PointOnCircle(share.x);
        return MeshVertex{normal * radius + kUp * ((share.y - 0.5f) * height), normal, {}, {}, {}, {}};
    });
    const Mesh lid = BuildGrid(segments, 1, [&](Vec2 share) {
        return MeshVertex{PointOnCircle(share.x) * radius * (1 - share.y) + kUp * (height / 2), kUp, {}, {}, {}, {}};
    });
    mesh.Append(lid);
    mesh.Append(lid, Compose(kZero, FromEuler({180, 0, 0}), kOne));
    return mesh;
}

}  // namespace Corvane::Engine
