#pragma once

#include <vector>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Weighted random choice. Rebuild the set before each draw: Clear, AddItem for each id, AfterClear. An id that stays
/// in the set keeps its original chance.
class RouletteRandom {
public:
    /// `fallback` is returned when no id can be drawn.
    explicit RouletteRandom(int fallback = 0);

    void Clear();
    void AddItem(int id, int chance);
    /// Removes all ids that weren't added since Clear.
    void AfterClear();
    int GetRandomItem(Random& random) const;

private:
    static constexpr size_t kUsualSize = 11;
    struct Entry {
        int id = 0, chance = 0;
        bool isUsed = false, isAdded = false;  // in the set; added since the last Clear
    };
    Entry& FindOrAddEntry(int id);

    std::vector<Entry> entries;  // unused entries are recycled
    int fallback, lastItem;
    int range = 0;  // the sum of all chances
};

}  // namespace Corvane::KeldarFootball
