#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// How far to move a point when the screen is resized, so that it keeps its distance from the nearest edges, or from
/// the centre if that is nearer. `spot` is relative to the centre.
inline Vec2 ShiftWithEdges(Vec2 spot, Vec2 sizeBefore, Vec2 size) {
    return glm::round(spot / sizeBefore * 2.0f) * (size - sizeBefore) * 0.5f;
}

}  // namespace Corvane::KeldarFootball
