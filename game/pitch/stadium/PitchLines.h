#pragma once

#include "engine/draw/Mesh.h"

namespace Corvane::KeldarFootball {

/// The white lines on the grass.
Engine::Mesh BuildPitchLines();

}  // namespace Corvane::KeldarFootball
