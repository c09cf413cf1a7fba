#include "game/pitch/contracts/RouletteRandom.h"

namespace Corvane::KeldarFootball {

RouletteRandom::RouletteRandom(int fallback) : fallback(fallback), lastAddedId(fallback) {
    entries.reserve(kInitialCapacity);
}

void RouletteRandom::Clear() {
    for (Entry& entry : entries) entry.shouldKeepAfterClear = false;
    totalChance = 0;
    lastAddedId = fallback;
}

RouletteRandom::Entry& RouletteRandom::FindOrAddEntry(int id) {
    const auto existing =
        std::ranges::find_if(entries, [&](const Entry& entry) { return entry.isActive && entry.id == id; });
    if (existing != entries.end()) return *existing;
    const auto unused = std::ranges::find(entries, false, &Entry::isActive);
    return unused != entries.end() ? *unused : entries.emplace_back();
}

void RouletteRandom::AddItem(int id, int chance) {
    Entry& entry = FindOrAddEntry(id);
    if (!entry.isActive) {
        entry = {.id = id, .chance = chance, .isActive = true};
        totalChance += chance;
    }
    entry.shouldKeepAfterClear = true;
    lastAddedId = id;
}

void RouletteRandom::AfterClear() {
    totalChance = 0;
    for (Entry& entry : entries) {
        entry.isActive = entry.isActive && entry.shouldKeepAfterClear;
        if (entry.isActive) totalChance += entry.chance;
    }
}

int RouletteRandom::GetRandomItem(Random& random) const {
    if (std::ranges::count(entries, true, &Entry::isActive) == 1) return lastAddedId;
    if (totalChance < 1) return fallback;
    int roll = random.Range(1, totalChance + 1);
    for (const Entry& entry : entries) {
        if (!entry.isActive || entry.chance < 1) continue;
        roll -= entry.chance;
        if (roll <= 0) return entry.id;
    }
    return fallback;
}

}  // namespace Corvane::KeldarFootball
