#pragma once

#include <any>
#include <memory>
#include <string>
#include <typeindex>

#include "engine/base/Log.h"
#include "engine/content/Content.h"

namespace Corvane::Engine {

/// Defines how a type of asset is found and loaded. Each asset type needs a specialisation with:
///     static bool Exists(Content&, const std::string& address);
/// and, for types that load quickly:
///     static std::shared_ptr<const T> Read(Content&, const std::string& address);   // nullptr if it can't be read
/// or, for types that load slowly and have PixelCount(), such as pictures:
///     static AssetFactory<T> CreateFactory(Content&, const std::string& address);
///     static AssetFactory<T> CreateEmptyPictureFactory(Content&, const std::string& address);   // for headless mode
template <class T>
struct AssetLoader;

/// A function that creates an asset on any thread. It must only access files and its own captures, and should yield
/// regularly if it is slow. An empty AssetFactory means that the asset doesn't exist.
template <class T>
using AssetFactory = std::function<Task<std::shared_ptr<const T>>()>;

/// The state shared by all Assets with the same address.
struct AssetEntry {
    std::weak_ptr<LoadOperation> lastLoad;  ///< the last load; weak, because the load's listeners may own this entry
    std::shared_ptr<const void> value;      ///< the loaded asset; nullptr until a load has succeeded
    size_t bytes = 0;                       ///< memory used by a picture's pixels
    bool hasFailed = false;
    int unusedSinceCleanup = 0;  ///< value of cleanupCount when the asset became unused; 0 while it is in use

    /// The load in progress, or nullptr.
    std::shared_ptr<LoadOperation> RunningLoad() const {
        const auto last = lastLoad.lock();
        return last && !last->IsDone() ? last : nullptr;
    }
};

/// Caches loaded assets. Unused pictures stay in memory for a while, because players often return to the same screens.
/// Other unused assets are released.
class AssetCache {
public:
    explicit AssetCache(World& world);

    static constexpr size_t kMaxUnusedBytes = 32 << 20;
    /// False in headless mode, where pictures have a size but no pixels.
    bool shouldDecodePictures = true;

    std::shared_ptr<AssetEntry> GetOrCreateEntry(std::type_index type, const std::string& address);
    /// Starts loading an asset. If it is already loading, returns the running load operation.
    template <class T>
    std::shared_ptr<LoadOperation> StartLoading(const std::shared_ptr<AssetEntry>& entry, const std::string& address,
                                                bool isLowPriority);
    size_t CountUsedAssets() const;
    void ReleaseUnusedAssets() { ReleaseUnusedAssets(0); }

private:
    /// Releases unused assets, but keeps the most recently used pictures up to a total size of `maxUnusedBytes`.
    void ReleaseUnusedAssets(size_t maxUnusedBytes);
    static bool IsUsed(const std::shared_ptr<AssetEntry>& entry) { return entry.use_count() > 1; }

    World& world;
    std::map<std::pair<std::type_index, std::string>, std::shared_ptr<AssetEntry>> entries;
    int frameCount = 0, cleanupCount = 0;
};

template <class T>
std::shared_ptr<LoadOperation> AssetCache::StartLoading(const std::shared_ptr<AssetEntry>& entry,
                                                        const std::string& address, bool isLowPriority) {
    if (auto running = entry->RunningLoad()) {
        if (!isLowPriority) world.loadQueue.Prioritize(*running);
        return running;
    }
    entry->hasFailed = false;
    const auto finish = [entry](bool succeeds) {
        entry->hasFailed = !succeeds;
        return succeeds;
    };
    std::shared_ptr<LoadOperation> load;
    auto& content = world.GetService<Content>();
    if (world.loadQueue.ShouldSimulateFailure(address)) {
        load = world.loadQueue.StartLoad([finish] { return finish(false); });
    } else if (entry->value) {
        load = world.loadQueue.StartLoad([finish] { return finish(true); });
    } else if constexpr (requires { AssetLoader<T>::Read(content, address); }) {
        load = world.loadQueue.StartLoad([entry, finish, &content, address] {
            entry->value = AssetLoader<T>::Read(content, address);
            return finish(entry->value != nullptr);
        });
    } else if (AssetFactory<T> make = shouldDecodePictures
                                          ? AssetLoader<T>::CreateFactory(content, address)
                                          : AssetLoader<T>::CreateEmptyPictureFactory(content, address)) {
        const auto result = std::make_shared<std::shared_ptr<const T>>();
        const auto work = [result, make = std::move(make)]() -> Task<size_t> {
            *result = co_await make();
            co_return *result ? (*result)->PixelCount() : 0;
        };
        const auto storeResult = [entry, finish, result, address] {
            if (*result)
                entry->bytes = (*result)->PixelCount() * 4;
            else
                Log::Error("\"" + address + "\" cannot be read");
            entry->value = std::move(*result);
            return finish(entry->value != nullptr);
        };
        load = world.loadQueue.StartLoad(work, storeResult, isLowPriority);
    } else {
        load = world.loadQueue.StartLoad([finish] { return finish(false); });
    }
    entry->lastLoad = load;
    return load;
}

/// A reference to an asset that is loaded by address, e.g. a picture or a template. Copies share the loaded value,
/// which stays in memory until all of them are released or destroyed.
template <class T>
class Asset {
public:
    Asset() = default;
    explicit Asset(std::string address) : address(std::move(address)) {}

    const std::string& Address() const { return address; }
    bool IsSet() const { return !address.empty(); }
    /// Whether an asset with this address exists.
    bool Exists() const { return IsSet() && AssetLoader<T>::Exists(World::Get().GetService<Content>(), address); }

    /// Starts loading the asset. The load never finishes during this call, so you can subscribe to `finished` of the
    /// returned operation. Low-priority loads only start when no others are waiting.
    std::shared_ptr<LoadOperation> StartLoading(bool isLowPriority = false) {
        auto& cache = World::Get().GetService<AssetCache>();
        if (!entry) entry = cache.GetOrCreateEntry(typeid(T), address);
        return cache.StartLoading<T>(entry, address, isLowPriority);
    }
    /// Raises a running low-priority load to normal priority. Call this when the asset is needed on screen.
    void Prioritize() const {
        if (const auto running = entry ? entry->RunningLoad() : nullptr) World::Get().loadQueue.Prioritize(*running);
    }
    /// Switches to another asset and starts loading it. Until it is loaded, ValueOrPlaceholder returns the previous
    /// asset's value or, if there is none, `initialPlaceholder`.
    void SwitchTo(Asset next, std::shared_ptr<const T> initialPlaceholder = nullptr, bool isLowPriority = false) {
        if (auto displayed = ValueOrPlaceholder()) initialPlaceholder = std::move(displayed);
        *this = std::move(next);
        placeholder.reset();
        if (!IsSet()) return;
        const auto load = StartLoading(isLowPriority);
        if (Get() || !initialPlaceholder) return;
        placeholder = std::make_shared<std::shared_ptr<const T>>(std::move(initialPlaceholder));
        load->finished.Subscribe(placeholder.get(), [previous = placeholder](LoadOperation&) { previous->reset(); });
    }
    void Release() { entry.reset(); }

    /// The loaded value, or nullptr if the asset isn't loaded.
    const T* Get() const { return entry ? static_cast<const T*>(entry->value.get()) : nullptr; }
    /// The loaded value, or nullptr if the asset isn't loaded. The returned pointer keeps the value in memory.
    std::shared_ptr<const T> GetShared() const { return Get() ? std::shared_ptr<const T>(entry, Get()) : nullptr; }
    /// The value to display: the loaded one or, while SwitchTo is loading a new asset, the previous value or the
    /// initial placeholder.
    std::shared_ptr<const T> ValueOrPlaceholder() const { return Get() || !placeholder ? GetShared() : *placeholder; }
    bool IsLoading() const { return entry && entry->RunningLoad(); }
    bool HasFailed() const { return entry && entry->hasFailed; }

    bool operator==(const Asset& other) const { return address == other.address; }

private:
    std::string address;
    std::shared_ptr<AssetEntry> entry;
    std::shared_ptr<std::shared_ptr<const T>> placeholder;  // displayed while loading; shared by copies
};

/// Reads and writes an asset reference as its address. Reports a problem if the asset doesn't exist.
template <class T>
struct Codec<Asset<T>> {
    static void Read(const Json& json, Asset<T>& value, JsonReadContext& context) {
        std::string address;
        Codec<std::string>::Read(json, address, context);
        value = Asset<T>(address);
        if (value.IsSet() && !value.Exists()) context.ReportError("there is no \"" + address + "\"");
    }
    static void Write(const Asset<T>& value, Json& json) { JsonAccess::Put(json, value.Address()); }
};

/// A prefab: an object hierarchy that World::Spawn can create copies of once it is loaded.
struct Template {
    std::string address;
};
template <>
struct AssetLoader<Template> {
    static bool Exists(Content& content, const std::string& address);
    static std::shared_ptr<const Template> Read(Content& content, const std::string& address);
};

}  // namespace Corvane::Engine
