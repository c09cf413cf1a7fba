#pragma once

#include "engine/base/Math.h"

namespace Corvane::KeldarFootball {

/// Moves a value smoothly towards `to` without overshooting (critically damped spring). From rest, it covers about 60 %
/// of the distance in `smoothTime` seconds. The caller stores `velocity` between calls.
inline float SmoothDamp(float from, float to, float& velocity, float smoothTime, float seconds) {
    if (seconds <= 0) return from;
    const float rate = 2 / std::max(smoothTime, 1e-4f), x = rate * seconds;
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const float change = from - to, step = (velocity + rate * change) * seconds;
    velocity = (velocity - rate * step) * decay;
    const float reached = to + (change + step) * decay;
    if ((to > from) != (reached > to)) return reached;
    velocity = 0;
    return to;
}

}  // namespace Corvane::KeldarFootball
