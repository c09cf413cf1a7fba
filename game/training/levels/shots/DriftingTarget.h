#pragma once

#include "game/training/host/PratciseCheckpoint.h"

namespace Corvane::KeldarFootball {

/// A square, upright zone that drifts around a goal mouth and turns back at its edges. Its parent object is in the
/// middle of the goal line.
class DriftingTarget {
public:
    /// Puts the zone at a random position in the goal mouth, and starts moving it towards another one.
    void Begin(PratciseCheckpoint& target);
    void Move(float distance);

private:
    /// The maximum offset of the zone's centre from the middle of the goal line, sideways and upwards.
    Vec2 MaxOffset() const;
    Vec3 RandomPosition() const;

    Ref<PratciseCheckpoint> zone;
    Vec3 direction{0};
};

}  // namespace Corvane::KeldarFootball
