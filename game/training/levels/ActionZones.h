#pragma once

#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

/// Zones that each require an action, such as a trick. They have to be completed in the order of their numbers,
/// starting with 1.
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

/// Whether the footballer is doing a trick or sprinting. Don't reposition him until this returns false.
bool IsMoveInProgress(const AbstractController& controller);

}  // namespace Corvane::KeldarFootball
