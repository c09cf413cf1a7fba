#pragma once

#include <span>

#include "engine/draw/Mesh.h"

namespace Corvane::Engine {

/// A flat mesh for Shading::Grass, centred on the origin. In its vertex colours, red is 1 in the light mowing stripes
/// along z, and green in those along x. The shader computes colours per vertex, so `atX` and `atZ` add vertices at
/// distances from the centre, on both sides, where the colour changes.
Mesh MakeLawn(Vec2 size, std::span<const float> atX = {}, std::span<const float> atZ = {});

}  // namespace Corvane::Engine
