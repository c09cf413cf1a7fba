#include "game/pitch/contracts/RouletteRandom.h"

namespace Corvane::KeldarFootball {

RouletteRandom::RouletteRandom(int fallback) : fallback(fallback), lastItem(fallback) { entries.reserve(kUsualSize); }

void RouletteRandom::Clear() {
    for (Entry& entry : entries) entry.isAdded = false;
    range = 0;
    lastItem = fallback;
}

RouletteRandom::Entry& RouletteRandom::FindOrAddEntry(int id) {
    const auto existing =
        std::ranges::find_if(entries, [&](const Entry& entry) { return entry.isUsed && entry.id == id; });
    if (existing != entries.end()) return *existing;
    const auto unused = std::ranges::find(entries, false, &Entry::isUsed);
    return unused != entries.end() ? *unused : entries.emplace_back();
}

void RouletteRandom::AddItem(int id, int chance) {
    Entry& entry = FindOrAddEntry(id);
    if (!entry.isUsed) {
        entry = {.id = id, .chance = chance, .isUsed = true};
        range += chance;
    }
    entry.isAdded = true;
    lastItem = id;
}

void RouletteRandom::AfterClear() {
    range = 0;
    for (Entry& entry : entries) {
        entry.isUsed = entry.isUsed && entry.isAdded;
        if (entry.isUsed) range += entry.chance;
    }
}

int RouletteRandom::GetRandomItem(Random& random) const {
    if (std::ranges::count(entries, true, &Entry::isUsed) == 1) return lastItem;
    if (range < 1) return fallback;
    int roll = random.Range(1, range + 1);
    for (const Entry& entry : entries) {
        if (!entry.isUsed || entry.chance < 1) continue;
        roll -= entry.chance;
        if (roll <= 0) return entry.id;
    }
    return fallback;
}

}  // namespace Corvane::KeldarFootball
