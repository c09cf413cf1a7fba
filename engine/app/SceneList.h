#pragma once

#include <string>

namespace Corvane::Engine {

/// The names and descriptions of all scenes that can be started with --scene, one per line. Descriptions come from the
/// `about` fields of scene files.
std::string ListScenes();

}  // namespace Corvane::Engine
