#pragma once

#include "engine/content/Picture.h"

namespace Corvane::Engine {

// Pictures that repeat, for shaders.

/// Blades of grass in red, soft patches in green, wear in blue. The middle of each is 0.5.
std::shared_ptr<const Picture> MakeGrassTile();
/// How much clouds cover, in each color.
std::shared_ptr<const Picture> MakeCloudTile();

}  // namespace Corvane::Engine
