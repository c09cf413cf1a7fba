#pragma once

#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

/// Zones that the footballer has to run through in order. Each attempt moves them to other lanes.
struct Course {
    std::vector<Ref<PratciseCheckpoint>> zones;

    /// Stores the current positions of the zones as those of the middle lane.
    void StorePositions();
    /// Moves all zones except the last to random lanes. Neighbouring zones are never in the same lane, but close enough
    /// to be visible together. Lanes that don't fit are drawn again, at most `redrawRange` lanes from the middle.
    void ShuffleLanes(int redrawRange);

private:
    std::vector<Vec3> middlePositions;
};

}  // namespace Corvane::KeldarFootball
