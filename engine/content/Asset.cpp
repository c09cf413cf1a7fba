#include "engine/content/Asset.h"

namespace Corvane::Engine {

std::shared_ptr<AssetEntry> AssetTable::Hold(std::type_index kind, const std::string& address) {
    auto& known = entries[{kind, address}];
    auto entry = known.lock();
    if (!entry) known = entry = std::make_shared<AssetEntry>();
    return entry;
}

std::shared_ptr<Load> AssetTable::Begin(const std::shared_ptr<AssetEntry>& entry,
                                        std::function<std::shared_ptr<const void>()> read) {
    if (auto running = entry->Running()) return running;
    entry->hasFailed = false;
    const auto load = world.loads.Begin([entry, read = std::move(read)] {
        if (!entry->loaded) entry->loaded = read();
        entry->hasFailed = !entry->loaded;
        return !entry->hasFailed;
    });
    entry->load = load;
    return load;
}

size_t AssetTable::CountHeld() const {
    return size_t(std::ranges::count_if(entries, [](const auto& known) { return !known.second.expired(); }));
}

bool AssetKind<Template>::Exists(Content& content, const std::string& address) {
    return content.Exists("templates/" + address + ".json");
}

std::shared_ptr<const Template> AssetKind<Template>::Read(Content& content, const std::string& address) {
    return content.Document("templates/" + address) ? std::make_shared<Template>(Template{address}) : nullptr;
}

}  // namespace Corvane::Engine
