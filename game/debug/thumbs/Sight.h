#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

// What there is to see of the things on the screen, for those who touch or measure them. Areas are in pixels.

/// Itself and all that it hangs in is switched on and has not faded away.
bool IsShown(const Object& object);
/// Around its rectangle, whatever hides it.
Area BoxOf(const Object& object);
/// What its lists leave of it.
Area UncutPart(const Object& object);
/// What its lists and the edges of the screen leave of it. None of what is not shown.
Area SeenPart(const Object& object);
Area Common(const Area& a, const Area& b);

}  // namespace Corvane::KeldarFootball
