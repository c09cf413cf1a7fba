#pragma once

#include "game/training/host/PratciseCheckpoint.h"

namespace Corvane::KeldarFootball {

/// A square target that drifts around the goal mouth and bounces off its edges. The target's parent object must be in
/// the middle of the goal line.
class DriftingTarget {
public:
    /// Places the target at a random position in the goal mouth, and makes it drift in a random direction.
    void Begin(PratciseCheckpoint& target);
    void Move(float distance);

private:
    /// The maximum distance of the target's centre from the middle of the goal line, sideways (x) and upwards (y).
    Vec2 MaxOffset() const;
    Vec3 RandomPosition() const;

    Ref<PratciseCheckpoint> zone;
    Vec3 direction{0};
};

}  // namespace Corvane::KeldarFootball
