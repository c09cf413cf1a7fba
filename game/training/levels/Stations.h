#pragma once

#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

/// Zones with something to do in each, in the order of their numbers from 1 on.
struct Stations {
    std::vector<Ref<PratciseCheckpoint>> zones;
    Ref<PratciseCheckpoint> current;  ///< that he is in
    int done = 0;

    bool IsIn(int number) const { return current && current->intData == number; }
    int Last() const { return int(zones.size()); }

    void Reset();
    /// The current one is done, and turns green.
    void Finish();
    /// What is still to do turns red.
    void ShowMissed() const;
};

/// A trick or a sprint: he must end it before he is put elsewhere.
bool IsBusy(const AbstractController& legs);

}  // namespace Corvane::KeldarFootball
