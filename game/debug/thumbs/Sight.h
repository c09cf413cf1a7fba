#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

// Visibility of UI objects, for code that taps or measures them. Areas are in pixels.

/// Returns true if the object and all its parents are active and not faded out.
bool IsShown(const Object& object);
/// Returns the part of the object that isn't clipped by scroll views or by the edges of the safe area, or an empty area
/// if the object isn't shown.
Area VisibleArea(const Object& object);

}  // namespace Corvane::KeldarFootball
