#pragma once

#include "engine/draw/Mesh.h"

namespace Corvane::Engine {

/// Ground for Shading::Grass, flat round the origin. Its colour's red is 1 in stripes along z that were mown to look
/// light, and its green in those along x.
Mesh MakeLawn(Vec2 size);

}  // namespace Corvane::Engine
