#pragma once

#include <vector>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Weighted random choice. Rebuild the set of IDs before each draw: call Clear, then AddItem for each ID, then
/// AfterClear. An ID that stays in the set keeps its original chance.
class RouletteRandom {
public:
    /// `fallback` is returned if no ID can be drawn.
    explicit RouletteRandom(int fallback = 0);

    void Clear();
    void AddItem(int id, int chance);
    /// Removes all IDs that haven't been added since Clear.
    void AfterClear();
    int GetRandomItem(Random& random) const;

private:
    static constexpr size_t kTypicalSize = 11;
    struct Entry {
        int id = 0, chance = 0;
        bool isInSet = false, isAddedSinceClear = false;
    };
    Entry& FindOrAddEntry(int id);

    std::vector<Entry> entries;  // entries that aren't in the set are reused
    int fallback, lastItem;
    int totalChance = 0;  // the sum of all chances in the set
};

}  // namespace Corvane::KeldarFootball
