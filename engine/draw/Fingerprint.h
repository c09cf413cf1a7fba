#pragma once

#include "engine/ui/Paint.h"

namespace Corvane::Engine {

/// A number for what canvases show: as long as it stays the same, so does their picture.
uint64_t FingerprintOf(const std::vector<CanvasPaint>& canvases);

}  // namespace Corvane::Engine
