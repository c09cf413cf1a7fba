#pragma once

#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

/// Zones that the footballer has to run through in order. Their lanes change in every attempt.
struct Course {
    std::vector<Ref<PratciseCheckpoint>> zones;

    /// Stores the current positions of the zones, which are in the middle lane.
    void StorePositions();
    /// Moves all zones except the last to random lanes. Neighbours are in different lanes, but close enough to be
    /// visible together. A lane that doesn't fit is drawn again, at most `redrawRange` lanes from the middle.
    void ShuffleLanes(int redrawRange);

private:
    std::vector<Vec3> middlePositions;
};

}  // namespace Corvane::KeldarFootball
