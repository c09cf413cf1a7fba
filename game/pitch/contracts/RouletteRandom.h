#pragma once

#include <vector>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Draws an id by its chance. Before each draw the set is given anew: Clear, AddItem for each, AfterClear. An id that
/// stays in the set keeps the chance with which it entered.
class RouletteRandom {
public:
    /// The fallback is drawn when nothing else can be.
    explicit RouletteRandom(int fallback = 0);

    void Clear();
    void AddItem(int id, int chance);
    /// Drops whatever was not added since Clear.
    void AfterClear();
    int GetRandomItem(Random& random) const;

private:
    static constexpr size_t kUsualSize = 11;
    struct Entry {
        int id = 0, chance = 0;
        bool isUsed = false, isAdded = false;  // in the set; since the last Clear
    };
    Entry& Place(int id);

    std::vector<Entry> entries;  // places that are free are used again
    int fallback, lastItem;
    int range = 0;  // the sum of all chances
};

}  // namespace Corvane::KeldarFootball
