#pragma once

#include <vector>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Selects random IDs by weight. To update the set of IDs, call Clear, then AddItem for each ID, then AfterClear. An ID
/// that was already in the set keeps its original weight.
class RouletteRandom {
public:
    /// `fallback` is the result of GetRandomItem if no ID can be selected.
    explicit RouletteRandom(int fallback = 0);

    void Clear();
    void AddItem(int id, int chance);
    /// Completes an update by removing all IDs that haven't been added again since Clear.
    void AfterClear();
    int GetRandomItem(Random& random) const;

private:
    static constexpr size_t kInitialCapacity = 11;
    struct Entry {
        int id = 0, chance = 0;
        bool isActive = false, shouldKeepAfterClear = false;
    };
    Entry& FindOrAddEntry(int id);

    std::vector<Entry> entries;  // entries that aren't in the set are reused
    int fallback, lastAddedId;
    int totalChance = 0;  // the sum of all chances in the set
};

}  // namespace Corvane::KeldarFootball
