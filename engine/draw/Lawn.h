#pragma once

#include <span>

#include "engine/draw/Mesh.h"

namespace Corvane::Engine {

/// Creates a flat lawn for Shading::Grass, centred on the origin. Vertex colours mark the light mowing stripes: red is
/// 1 in stripes along z, and green is 1 in stripes along x. `extraCutsX` and `extraCutsZ` add vertices at these
/// distances on both sides of the centre. Add them wherever the colour changes, because the shader computes colours per
/// vertex.
Mesh MakeLawn(Vec2 size, std::span<const float> extraCutsX = {}, std::span<const float> extraCutsZ = {});

}  // namespace Corvane::Engine
