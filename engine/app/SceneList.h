#pragma once

#include <string>

namespace Corvane::Engine {

/// Lists everything that can be started, one per line: name and description, both from `about` in the scene's file.
/// Scenes without it are parts of others.
std::string ListScenes();

}  // namespace Corvane::Engine
