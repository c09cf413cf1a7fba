#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

// Visibility of UI objects, for code that taps or measures them. Areas are in pixels.

/// True if the object and all its parents are active and not faded out.
bool IsShown(const Object& object);
/// The visible area of an object, clipped by scroll views and by the edges of the safe area. Empty if the object isn't
/// shown.
Rect VisibleArea(const Object& object);

}  // namespace Corvane::KeldarFootball
