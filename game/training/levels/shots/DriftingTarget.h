#pragma once

#include "game/training/host/PratciseCheckpoint.h"

namespace Corvane::KeldarFootball {

/// A square zone that drifts about a goal mouth and turns back at its edges. It stands upright below an object in the
/// middle of the goal line.
class DriftingTarget {
public:
    /// Anywhere, on its way to anywhere else.
    void Begin(PratciseCheckpoint& target);
    void Move(float way);

private:
    /// How far its middle gets: across, and up.
    Vec2 Reach() const;
    Vec3 RandomPlace() const;

    Ref<PratciseCheckpoint> zone;
    Vec3 direction{0};
};

}  // namespace Corvane::KeldarFootball
