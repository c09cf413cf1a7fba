#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// How far a spot of a screen moves when that changes its size: what lies there keeps its distance from the nearest
/// edges, or from the middle. The spot counts from the middle.
inline Vec2 ShiftWithEdges(Vec2 spot, Vec2 sizeBefore, Vec2 size) {
    return glm::round(spot / sizeBefore * 2.0f) * (size - sizeBefore) * 0.5f;
}

}  // namespace Corvane::KeldarFootball
