#pragma once

#include <string>

namespace Corvane::Engine {

/// A line for each thing that can be started: its name, and what it shows. Both stand in the scene's file, in `about`;
/// scenes without it are parts of others.
std::string ListScenes();

}  // namespace Corvane::Engine
