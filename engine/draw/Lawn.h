#pragma once

#include <span>

#include "engine/draw/Mesh.h"

namespace Corvane::Engine {

/// Ground for Shading::Grass, flat round the origin. Its colour's red is 1 in stripes along z that were mown to look
/// light, and its green in those along x. The shader works colours out for its corners only: `atX` and `atZ` are
/// places, on both sides of the middle, where they change otherwise.
Mesh MakeLawn(Vec2 size, std::span<const float> atX = {}, std::span<const float> atZ = {});

}  // namespace Corvane::Engine
