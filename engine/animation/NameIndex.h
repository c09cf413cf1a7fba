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
        if (++count * 4 > slots.size()) Grow();
        slots[SlotOf(name)] = {name, place};
        return true;
    }
    /// Below 0 if there is none.
    int Find(NameHash name) const { return slots[SlotOf(name)].place; }

private:
    struct Slot {
        NameHash name = 0;
        int place = -1;
    };
    /// Where a name is, or else would be.
    size_t SlotOf(NameHash name) const {
        const size_t last = slots.size() - 1;
        size_t at = name & last;
        while (slots[at].name != name && slots[at].name) at = (at + 1) & last;
        return at;
    }
    void Grow() {
        const std::vector<Slot> old = std::exchange(slots, std::vector<Slot>(slots.size() * 2));
        for (const Slot& slot : old) {
            if (slot.name) slots[SlotOf(slot.name)] = slot;
        }
    }

    std::vector<Slot> slots = std::vector<Slot>(16);  // a power of two, at most a quarter full: few names meet
    size_t count = 0;
};

}  // namespace Corvane::Engine
