#pragma once

#include "game/training/host/PratciseCheckpoint.h"

namespace Corvane::KeldarFootball {

/// A square, upright zone that drifts around a goal mouth and turns back at its edges. Its parent object is in the
/// middle of the goal line.
class DriftingTarget {
public:
    /// Puts the zone at a random place in the goal mouth and starts to move it towards another.
    void Begin(PratciseCheckpoint& target);
    void Move(float distance);

private:
    /// The largest distances of the zone's centre from the middle of the goal line: sideways and up.
    Vec2 MaxOffset() const;
    Vec3 RandomPosition() const;

    Ref<PratciseCheckpoint> zone;
    Vec3 direction{0};
};

}  // namespace Corvane::KeldarFootball
