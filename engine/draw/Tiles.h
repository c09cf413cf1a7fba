#pragma once

#include "engine/content/Picture.h"

namespace Corvane::Engine {

// Repeating textures for shaders.

/// Red: blades of grass. Green: soft patches. Blue: wear. Each varies around 0.5.
std::shared_ptr<const Picture> MakeGrassTile();
/// How much clouds cover, in each colour.
std::shared_ptr<const Picture> MakeCloudTile();

}  // namespace Corvane::Engine
