#include "engine/content/Asset.h"

#include <limits>

namespace Corvane::Engine {

namespace {
constexpr int kCleanupInterval = 15;
}

AssetCache::AssetCache(World& world) : world(world) {
    world.AddCallback(Phase::Input, [this] {
        if (++frameCount % kCleanupInterval == 0) ReleaseUnusedAssets(kMaxUnusedBytes);
    });
    world.scenes.sceneLoaded.Subscribe(this, [this](Scene&) { ReleaseUnusedAssets(kMaxUnusedBytes); });
}

std::shared_ptr<AssetEntry> AssetCache::GetOrCreateEntry(std::type_index type, const std::string& address) {
    auto& entry = entries[{type, address}];
    if (!entry) entry = std::make_shared<AssetEntry>();
    entry->unusedSinceCleanup = 0;
    // If a test simulates a failure of this load, return a new entry, because the cached one may already contain the
    // asset.
    return !IsUsed(entry) && world.loadQueue.ShouldSimulateFailure(address) ? std::make_shared<AssetEntry>() : entry;
}

size_t AssetCache::CountUsedAssets() const {
    return size_t(std::ranges::count_if(entries, [](const auto& known) { return IsUsed(known.second); }));
}

void AssetCache::ReleaseUnusedAssets(size_t maxUnusedBytes) {
    ++cleanupCount;
    size_t bytes = 0;
    for (const auto& [address, entry] : entries) {
        if (IsUsed(entry)) {
            entry->unusedSinceCleanup = 0;
        } else {
            if (entry->unusedSinceCleanup == 0) entry->unusedSinceCleanup = cleanupCount;
            bytes += entry->bytes;
        }
    }
    std::erase_if(entries, [](const auto& known) { return !IsUsed(known.second) && known.second->bytes == 0; });
    while (bytes > maxUnusedBytes) {
        const auto age = [](const auto& known) {
            return IsUsed(known.second) ? std::numeric_limits<int>::max() : known.second->unusedSinceCleanup;
        };
        const auto oldest = std::ranges::min_element(entries, {}, age);
        bytes -= oldest->second->bytes;
        entries.erase(oldest);
    }
}

bool AssetLoader<Template>::Exists(Content& content, const std::string& address) {
    return content.FileExists("templates/" + address + ".json");
}

std::shared_ptr<const Template> AssetLoader<Template>::Read(Content& content, const std::string& address) {
    return content.GetDocument("templates/" + address) ? std::make_shared<Template>(Template{address}) : nullptr;
}

}  // namespace Corvane::Engine
