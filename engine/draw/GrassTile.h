#pragma once

#include "engine/content/Picture.h"

namespace Corvane::Engine {

/// A repeating tile of what the grass shader reads: blades in red, soft patches in green, wear in blue. The middle of
/// each is 0.5.
std::shared_ptr<const Picture> MakeGrassTile();

}  // namespace Corvane::Engine
