#pragma once

#include <string>

namespace Corvane::Engine {

/// Lists all scenes that can be started, one per line, with the names and descriptions from the `about` field in their
/// files. Scenes without `about` are omitted, because they are only parts of other scenes.
std::string ListScenes();

}  // namespace Corvane::Engine
