#pragma once

#include "engine/draw/Mesh.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball::MeshParts {

// Pieces that larger meshes are put together from.

/// Four corners in their order around the face, which looks along `normal`.
void AddQuad(Mesh& mesh, const std::array<Vec3, 4>& corners, Vec3 normal, Color color = {});
void AddBox(Mesh& mesh, Vec3 center, Vec3 size, Quat turn = Quat(1, 0, 0, 0), Color color = {});
/// A round bar between two points.
void AddBar(Mesh& mesh, Vec3 from, Vec3 to, float radius, int segments = 10, Color color = {});

/// A ring of a turned shape: its radius at a height.
struct Ring {
    float radius, height;
    Color color;
};
/// Turns rings around the up axis, like wood on a lathe.
void AddLathe(Mesh& mesh, std::span<const Ring> rings, int segments);

}  // namespace Corvane::KeldarFootball::MeshParts
