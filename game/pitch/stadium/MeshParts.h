#pragma once

#include "engine/draw/Mesh.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball::MeshParts {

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

}  // namespace Corvane::KeldarFootball::MeshParts
