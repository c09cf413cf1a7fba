#pragma once

#include "game/training/host/PratciseCheckpoint.h"

namespace Corvane::KeldarFootball {

/// A square target that drifts around the goal mouth and turns back at its edges. Its parent object has to be in the
/// middle of the goal line.
class DriftingTarget {
public:
    /// Places the target at a random position in the goal mouth, and makes it drift towards another one.
    void Begin(PratciseCheckpoint& target);
    void Move(float distance);

private:
    /// Returns how far the target's centre may be from the middle of the goal line, sideways and upwards.
    Vec2 MaxOffset() const;
    Vec3 RandomPosition() const;

    Ref<PratciseCheckpoint> zone;
    Vec3 direction{0};
};

}  // namespace Corvane::KeldarFootball
