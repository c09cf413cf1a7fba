#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/Hash.h"

namespace Corvane::Engine {

/// Finds the place of a name in a list by its hash.
class NameIndex {
public:
    /// False if there is one of this hash already.
    bool Add(NameHash name, int place) {
        if (!name || Find(name) >= 0) return false;
        if (++count * 2 > slots.size()) Grow();
        slots[FreeSlot(name)] = {name, place};
        return true;
    }
    /// Below 0 if there is none.
    int Find(NameHash name) const {
        if (slots.empty() || !name) return -1;
        for (size_t at = name;; ++at) {
            const Slot& slot = slots[at & (slots.size() - 1)];
            if (slot.name == name) return slot.place;
            if (!slot.name) return -1;
        }
    }

private:
    struct Slot {
        NameHash name = 0;
        int place = -1;
    };
    size_t FreeSlot(NameHash name) const {
        size_t at = name & (slots.size() - 1);
        while (slots[at].name) at = (at + 1) & (slots.size() - 1);
        return at;
    }
    void Grow() {
        const std::vector<Slot> old = std::exchange(slots, std::vector<Slot>(std::max<size_t>(16, slots.size() * 2)));
        for (const Slot& slot : old) {
            if (slot.name) slots[FreeSlot(slot.name)] = slot;
        }
    }

    std::vector<Slot> slots;  // a power of two, at most half full
    size_t count = 0;
};

}  // namespace Corvane::Engine
