#pragma once

#include "engine/content/Picture.h"

namespace Corvane::Engine {

// Repeating textures for shaders.

/// Creates a grass texture. Each colour channel contains a separate pattern that varies around 0.5: red for blades of
/// grass, green for soft patches, blue for worn areas.
std::shared_ptr<const Picture> MakeGrassTexture();
/// Creates a cloud texture. Every colour channel contains the density of the clouds.
std::shared_ptr<const Picture> MakeCloudTexture();

}  // namespace Corvane::Engine
