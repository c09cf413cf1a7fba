#pragma once

#include "engine/draw/Mesh.h"

namespace Corvane::Engine::MeshParts {

// Building blocks of larger meshes.

/// Adds a quad with the given normal. `corners` may be in clockwise or counterclockwise order.
void AddQuad(Mesh& mesh, const std::array<Vec3, 4>& corners, Vec3 normal, Color color = {});
void AddBox(Mesh& mesh, Vec3 center, Vec3 size, Quat rotation = Quat(1, 0, 0, 0), Color color = {});
/// Adds a cylinder between two points.
void AddCylinder(Mesh& mesh, Vec3 from, Vec3 to, float radius, int segments = 10, Color color = {});

/// A ring of vertices in a surface of revolution.
struct Ring {
    float radius, height;
    Color color;
};
/// Adds a surface of revolution around the up axis.
void AddLathe(Mesh& mesh, std::span<const Ring> rings, int segments);
/// Adds a tube with closed ends through points in the xy plane.
void AddTube(Mesh& mesh, std::span<const Vec2> points, float radius, int segments);
/// Adds a solid with flat faces around the up axis. Its cross-section at the height `rings[i].y` is `outline`, scaled
/// by `rings[i].x`.
void AddFacets(Mesh& mesh, std::span<const Vec2> rings, std::span<const Vec2> outline);

}  // namespace Corvane::Engine::MeshParts
