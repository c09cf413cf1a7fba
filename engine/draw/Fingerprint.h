#pragma once

#include <span>

#include "engine/ui/Paint.h"

namespace Corvane::Engine {

/// A number for what canvases show, one over the other: as long as it stays the same, so does their picture.
uint64_t FingerprintOf(std::span<const CanvasPaint* const> canvases);

}  // namespace Corvane::Engine
