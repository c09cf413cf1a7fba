#pragma once

#include <span>

#include "engine/draw/Mesh.h"

namespace Corvane::Engine {

/// Creates a flat mesh for Shading::Grass, centred on the origin. Its vertex colours mark the light mowing stripes: red
/// is 1 in those along z, and green is 1 in those along x. `extraCutsX` and `extraCutsZ` add vertices at these
/// distances from the centre, on both sides. They are needed wherever the colour changes, because the shader computes
/// it per vertex.
Mesh MakeLawn(Vec2 size, std::span<const float> extraCutsX = {}, std::span<const float> extraCutsZ = {});

}  // namespace Corvane::Engine
