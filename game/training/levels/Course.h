#pragma once

#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

/// Zones that the footballer has to run through in order. They are moved to random lanes before each attempt.
struct Course {
    std::vector<Ref<PratciseCheckpoint>> zones;

    /// Stores the zones' positions, which ShuffleLanes uses as the middle lane.
    void StorePositions();
    /// Moves all zones except the last to random lanes. Consecutive zones are in different lanes, but close enough to
    /// be visible together. A smaller `redrawRange` keeps the zones closer to the middle.
    void ShuffleLanes(int redrawRange);

private:
    std::vector<Vec3> middlePositions;
};

}  // namespace Corvane::KeldarFootball
