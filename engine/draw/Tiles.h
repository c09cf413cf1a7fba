#pragma once

#include "engine/content/Picture.h"

namespace Corvane::Engine {

// Repeating textures for shaders.

/// A grass texture. Each colour channel is a separate pattern that varies around 0.5: red for blades of grass, green
/// for soft patches, blue for worn areas.
std::shared_ptr<const Picture> MakeGrassTile();
/// The density of clouds, the same in every colour channel.
std::shared_ptr<const Picture> MakeCloudTile();

}  // namespace Corvane::Engine
