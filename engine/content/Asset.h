#pragma once

#include <any>
#include <memory>
#include <string>
#include <typeindex>

#include "engine/base/Log.h"
#include "engine/content/Content.h"

namespace Corvane::Engine {

/// Defines how a kind of asset is found and read. Specialise it for each kind with:
///     static bool Exists(Content&, const std::string& address);
/// and for assets that are read quickly:
///     static std::shared_ptr<const T> Read(Content&, const std::string& address);   // nullptr if it can't be read
/// or for those that take long and have CountPixels():
///     static Making<T> Gather(Content&, const std::string& address);
///     static Making<T> Outline(Content&, const std::string& address);   // for runs without rendering
template <class T>
struct AssetKind;

/// Creates an asset from a file or captured data. Runs on any thread, so it must not access anything else. Empty if
/// there is nothing to create. Long functions mark where they can be suspended.
template <class T>
using AssetFactory = std::function<Task<std::shared_ptr<const T>>()>;

/// State that all references to one address share.
struct AssetEntry {
    std::weak_ptr<Load> load;            ///< the last one; weak, because its listeners may own the entry
    std::shared_ptr<const void> loaded;  ///< nullptr until a load has succeeded
    size_t bytes = 0;                    ///< size of a picture's pixels
    bool hasFailed = false;
    int unusedSince = 0;  ///< AssetCache::looks when it became unused; 0: in use

    /// The running load, or nullptr.
    std::shared_ptr<Load> Running() const {
        const auto last = load.lock();
        return last && !last->IsDone() ? last : nullptr;
    }
};

/// A cache of all assets in use. Unused pictures stay for a while, because screens are often opened again. Others are
/// dropped.
class AssetCache {
public:
    explicit AssetCache(World& world);

    static constexpr size_t kMostUnheldBytes = 32 << 20;
    /// False without rendering. Pictures then have a size but no pixels.
    bool areRendered = true;

    std::shared_ptr<AssetEntry> Hold(std::type_index kind, const std::string& address);
    /// Starts to load an entry, or returns the running load.
    template <class T>
    std::shared_ptr<Load> Begin(const std::shared_ptr<AssetEntry>& entry, const std::string& address, bool canWait);
    size_t CountHeld() const;
    void DropUnused() { DropUnused(0); }

private:
    /// Drops unused assets, except for up to `mostBytes` of the last used pictures.
    void DropUnused(size_t mostBytes);
    static bool IsHeld(const std::shared_ptr<AssetEntry>& entry) { return entry.use_count() > 1; }

    World& world;
    std::map<std::pair<std::type_index, std::string>, std::shared_ptr<AssetEntry>> entries;
    int frames = 0, cleanupCount = 0;
};

template <class T>
std::shared_ptr<Load> AssetCache::Begin(const std::shared_ptr<AssetEntry>& entry, const std::string& address,
                                        bool canWait) {
    if (auto running = entry->Running()) {
        if (!canWait) world.loads.Prefer(*running);
        return running;
    }
    entry->hasFailed = false;
    const auto finish = [entry](bool succeeds) {
        entry->hasFailed = !succeeds;
        return succeeds;
    };
    std::shared_ptr<Load> load;
    auto& content = world.Use<Content>();
    if (world.loads.Fails(address)) {
        load = world.loads.Begin([finish] { return finish(false); });
    } else if (entry->loaded) {
        load = world.loads.Begin([finish] { return finish(true); });
    } else if constexpr (requires { AssetKind<T>::Read(content, address); }) {
        load = world.loads.Begin([entry, finish, &content, address] {
            entry->loaded = AssetKind<T>::Read(content, address);
            return finish(entry->loaded != nullptr);
        });
    } else if (AssetFactory<T> make =
                   areRendered ? AssetKind<T>::Gather(content, address) : AssetKind<T>::CreateEmptyPicture(content, address)) {
        const auto made = std::make_shared<std::shared_ptr<const T>>();
        const auto work = [made, make = std::move(make)]() -> Task<size_t> {
            *made = co_await make();
            co_return *made ? (*made)->CountPixels() : 0;
        };
        const auto takeOver = [entry, finish, made, address] {
            if (*made)
                entry->bytes = (*made)->CountPixels() * 4;
            else
                Log::Error("\"" + address + "\" cannot be read");
            entry->loaded = std::move(*made);
            return finish(entry->loaded != nullptr);
        };
        load = world.loads.Begin(work, takeOver, canWait);
    } else {
        load = world.loads.Begin([finish] { return finish(false); });
    }
    entry->load = load;
    return load;
}

/// A reference to an asset that is loaded by address, e.g. a picture or a template. Copies share the value, which stays
/// in memory until all of them are released or destroyed.
template <class T>
class Asset {
public:
    Asset() = default;
    explicit Asset(std::string address) : address(std::move(address)) {}

    const std::string& Address() const { return address; }
    bool IsSet() const { return !address.empty(); }
    /// Whether the asset exists.
    bool IsValid() const { return IsSet() && AssetKind<T>::Exists(World::Get().Use<Content>(), address); }

    /// Starts to load the asset, but never completes inside this call. All references have the result before `finished`
    /// is raised. With `canWait`, it loads when there is nothing else to do, or after a call of Prefer.
    std::shared_ptr<Load> Begin(bool canWait = false) {
        auto& table = World::Get().Use<AssetCache>();
        if (!entry) entry = table.Hold(typeid(T), address);
        return table.Begin<T>(entry, address, canWait);
    }
    /// Gives a load that could wait normal priority, because it should be visible now.
    void Prefer() const {
        if (const auto running = entry ? entry->Running() : nullptr) World::Get().loads.Prefer(*running);
    }
    /// Switches to another address and loads it. Until that is done, Shown returns the previous value, or else
    /// `meanwhile`.
    void SwitchTo(Asset next, std::shared_ptr<const T> meanwhile = nullptr, bool canWait = false) {
        if (auto shown = Shown()) meanwhile = std::move(shown);
        *this = std::move(next);
        placeholder.reset();
        if (!IsSet()) return;
        const auto load = Begin(canWait);
        if (Get() || !meanwhile) return;
        placeholder = std::make_shared<std::shared_ptr<const T>>(std::move(meanwhile));
        load->finished.Subscribe(placeholder.get(), [before = placeholder](Load&) { before->reset(); });
    }
    void Release() { entry.reset(); }

    /// nullptr until this reference has loaded the asset.
    const T* Get() const { return entry ? static_cast<const T*>(entry->loaded.get()) : nullptr; }
    /// Like Get, but the result keeps the value in memory.
    std::shared_ptr<const T> Share() const { return Get() ? std::shared_ptr<const T>(entry, Get()) : nullptr; }
    /// The value to display: the loaded one or, during TurnTo, the previous one.
    std::shared_ptr<const T> Shown() const { return Get() || !placeholder ? Share() : *placeholder; }
    bool IsLoading() const { return entry && entry->Running(); }
    bool HasFailed() const { return entry && entry->hasFailed; }

    bool operator==(const Asset& other) const { return address == other.address; }

private:
    std::string address;
    std::shared_ptr<AssetEntry> entry;
    std::shared_ptr<std::shared_ptr<const T>> placeholder;  // shown during the load; shared by copies
};

/// Content format: the address of an existing asset.
template <class T>
struct Codec<Asset<T>> {
    static void Read(const Json& json, Asset<T>& value, Reader& reader) {
        std::string address;
        Codec<std::string>::Read(json, address, reader);
        value = Asset<T>(address);
        if (value.IsSet() && !value.IsValid()) reader.Problem("there is no \"" + address + "\"");
    }
    static void Write(const Asset<T>& value, Json& json) { Parts::Put(json, value.Address()); }
};

/// A tree of objects that World::Spawn can copy once it is loaded.
struct Template {
    std::string address;
};
template <>
struct AssetKind<Template> {
    static bool Exists(Content& content, const std::string& address);
    static std::shared_ptr<const Template> Read(Content& content, const std::string& address);
};

}  // namespace Corvane::Engine
