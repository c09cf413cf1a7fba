#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/Hash.h"

namespace Corvane::Engine {

/// A hash table that maps names to list indices.
class NameIndexMap {
public:
    /// Adds a name. Returns false if the name is 0 or already exists.
    bool Add(NameHash name, int index) {
        if (!name || Find(name) >= 0) return false;
        if (++nameCount * 4 > slots.size()) Grow();
        slots[FindSlotIndex(name)] = {name, index};
        return true;
    }
    /// The index stored for a name, or -1 if the name is missing.
    int Find(NameHash name) const { return slots[FindSlotIndex(name)].index; }

private:
    struct Slot {
        NameHash name = 0;
        int index = -1;
    };
    /// The index of the slot that contains the name, or of the free slot where it belongs.
    size_t FindSlotIndex(NameHash name) const {
        const size_t mask = slots.size() - 1;
        size_t slotIndex = name & mask;
        while (slots[slotIndex].name != name && slots[slotIndex].name) slotIndex = (slotIndex + 1) & mask;
        return slotIndex;
    }
    void Grow() {
        const std::vector<Slot> oldSlots = std::exchange(slots, std::vector<Slot>(slots.size() * 2));
        for (const Slot& slot : oldSlots) {
            if (slot.name) slots[FindSlotIndex(slot.name)] = slot;
        }
    }

    // The number of slots is a power of two. At most a quarter of them are used, so that collisions are rare.
    std::vector<Slot> slots = std::vector<Slot>(16);
    size_t nameCount = 0;
};

}  // namespace Corvane::Engine
