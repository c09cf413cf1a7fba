#pragma once

#include <string>

namespace Corvane::Engine {

/// Returns the names and descriptions of all scenes that can be started, one per line. They come from the `about`
/// fields of scene files. Scenes without this field are parts of other scenes.
std::string ListScenes();

}  // namespace Corvane::Engine
