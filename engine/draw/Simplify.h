#pragma once

#include "engine/draw/Mesh.h"

namespace Corvane::Engine {

/// Takes triangles away where they are missed least, until so many are left. What stays are corners of the mesh as they
/// were, with their normals, colours and bones. For closed meshes.
void Simplify(Mesh& mesh, size_t triangles);

}  // namespace Corvane::Engine
