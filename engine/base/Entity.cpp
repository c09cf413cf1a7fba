#include "engine/base/Entity.h"

namespace Corvane::Engine {

namespace {
std::vector<uint32_t>& FreeSlots() {
    static auto* slots = new std::vector<uint32_t>;  // never destroyed, so that it outlives every static entity
    return *slots;
}
}  // namespace

Entity::Entity() {
    auto& free = FreeSlots();
    if (free.empty()) {
        slot = uint32_t(generations.size());
        generations.push_back(1);
    } else {
        slot = free.back();
        free.pop_back();
    }
    generation = generations[slot];
}

Entity::~Entity() {
    ++generations[slot];
    FreeSlots().push_back(slot);
}

}  // namespace Corvane::Engine
