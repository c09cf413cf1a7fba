#pragma once

#include "engine/content/Picture.h"

namespace Corvane::Engine {

// Repeating textures for shaders.

/// Red: blades of grass. Green: soft patches. Blue: wear. Each varies around 0.5.
std::shared_ptr<const Picture> MakeGrassTile();
/// The density of clouds, the same in every colour channel.
std::shared_ptr<const Picture> MakeCloudTile();

}  // namespace Corvane::Engine
