#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/Hash.h"

namespace Corvane::Engine {

/// A hash table that maps names to their indices in a list.
class NameIndex {
public:
    /// Returns false if the hash is 0 or already taken.
    bool Add(NameHash name, int index) {
        if (!name || Find(name) >= 0) return false;
        if (++count * 4 > slots.size()) Grow();
        slots[FindSlot(name)] = {name, index};
        return true;
    }
    /// Returns -1 if the name is missing.
    int Find(NameHash name) const { return slots[FindSlot(name)].index; }

private:
    struct Slot {
        NameHash name = 0;
        int index = -1;
    };
    /// The slot that contains a name, or the free slot for it.
    size_t FindSlot(NameHash name) const {
        const size_t last = slots.size() - 1;
        size_t at = name & last;
        while (slots[at].name != name && slots[at].name) at = (at + 1) & last;
        return at;
    }
    void Grow() {
        const std::vector<Slot> old = std::exchange(slots, std::vector<Slot>(slots.size() * 2));
        for (const Slot& slot : old) {
            if (slot.name) slots[FindSlot(slot.name)] = slot;
        }
    }

    // A power of two, at most a quarter full, so that collisions are rare.
    std::vector<Slot> slots = std::vector<Slot>(16);
    size_t count = 0;
};

}  // namespace Corvane::Engine
