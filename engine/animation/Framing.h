#pragma once

#include "engine/base/Math.h"

namespace Corvane::Engine {

/// Where a camera stands and what it sees.
struct Framing {
    Vec3 position{0};
    Quat rotation{1, 0, 0, 0};
    float fieldOfView = 0;  ///< degrees
    float reach = 0;        ///< how far ahead is what it looks at; 0 if nobody knows

    Vec3 Ahead(float distance) const { return position + rotation * kForward * distance; }
};

/// A share of the way from one to the other. It swings round what both look at, which stays in the picture, and keeps
/// the horizon level. `turn` is how far it turns in all, in degrees: kept by the caller from 0 on, so that it goes on
/// the same way round while both move.
Framing Blend(const Framing& from, const Framing& to, float share, float& turn);

/// Goes after a point like a spring that never swings back. It begins where the point is.
struct Chaser {
    Vec3 at{0}, velocity{0};
    bool hasBegun = false;

    /// `time` is how long it stays behind somebody who runs on; 0: not at all.
    void Follow(Vec3 point, float time, float seconds);
};

}  // namespace Corvane::Engine
