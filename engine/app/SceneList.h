#pragma once

#include <string>

namespace Corvane::Engine {

/// Lists all scenes that can be started, one per line, with the names and descriptions from `about` in their files.
/// Scenes without `about` are only parts of others.
std::string ListScenes();

}  // namespace Corvane::Engine
