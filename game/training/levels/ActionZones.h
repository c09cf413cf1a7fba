#pragma once

#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

/// A sequence of zones that each require an action, such as a trick. They are completed in the order of their numbers,
/// which start at 1.
struct ActionZones {
    std::vector<Ref<PratciseCheckpoint>> zones;
    Ref<PratciseCheckpoint> currentZone;  ///< the zone that the footballer is in
    int completedCount = 0;

    bool IsInZone(int number) const { return currentZone && currentZone->intData == number; }
    int LastZoneNumber() const { return int(zones.size()); }

    void Reset();
    /// Completes the current zone and turns it green.
    void CompleteCurrentZone();
    /// Turns all remaining zones red.
    void ShowMissedZones() const;
};

/// True during a trick or a sprint, which has to end before the footballer can be moved to another position.
bool IsMoveInProgress(const AbstractController& controller);

}  // namespace Corvane::KeldarFootball
