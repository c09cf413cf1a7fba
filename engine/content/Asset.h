#pragma once

#include <any>
#include <memory>
#include <string>
#include <typeindex>

#include "engine/content/Content.h"

namespace Corvane::Engine {

/// How a kind of asset is found and read. Specialise it for each:
///     static bool Exists(Content&, const std::string& address);
///     static std::shared_ptr<const T> Read(Content&, const std::string& address);   // none if it cannot be read
template <class T>
struct AssetKind;

/// What all references to one address share.
struct AssetEntry {
    std::weak_ptr<Load> load;  ///< the last one; its listeners may hold the entry, so the entry does not hold it
    std::shared_ptr<const void> loaded;  ///< none until it succeeded
    bool hasFailed = false;

    /// The one load that runs, if any.
    std::shared_ptr<Load> Running() const {
        const auto last = load.lock();
        return last && !last->IsDone() ? last : nullptr;
    }
};

/// Entries of all addresses in use. An entry goes when the last reference that holds it lets go.
class AssetTable {
public:
    explicit AssetTable(World& world) : world(world) {}

    std::shared_ptr<AssetEntry> Hold(std::type_index kind, const std::string& address);
    /// Starts the one load of an entry, or joins the one that runs.
    std::shared_ptr<Load> Begin(const std::shared_ptr<AssetEntry>& entry,
                                std::function<std::shared_ptr<const void>()> read);
    World& GetWorld() { return world; }
    size_t CountHeld() const;

private:
    World& world;
    std::map<std::pair<std::type_index, std::string>, std::weak_ptr<AssetEntry>> entries;
};

/// A reference to something that is loaded by address: a picture, a template. Copies share what is loaded; each holds
/// it until it lets go or is gone, so that nobody strips anybody else.
template <class T>
class Asset {
public:
    Asset() = default;
    explicit Asset(std::string address) : address(std::move(address)) {}

    const std::string& Address() const { return address; }
    bool IsSet() const { return !address.empty(); }
    /// True when there is such an asset.
    bool IsValid() const { return IsSet() && AssetKind<T>::Exists(World::Get().Use<Content>(), address); }

    /// Never completes inside this call. It succeeds or fails, before `finished` is told, for everyone who asked.
    std::shared_ptr<Load> Begin() {
        auto& table = World::Get().Use<AssetTable>();
        if (!entry) entry = table.Hold(typeid(T), address);
        return table.Begin(entry, [&content = World::Get().Use<Content>(), address = address] {
            return std::shared_ptr<const void>(AssetKind<T>::Read(content, address));
        });
    }
    void Release() { entry.reset(); }

    /// None until it is loaded by this reference.
    const T* Get() const { return entry ? static_cast<const T*>(entry->loaded.get()) : nullptr; }
    /// Holds it too, like a copy of this reference.
    std::shared_ptr<const T> Share() const { return Get() ? std::shared_ptr<const T>(entry, Get()) : nullptr; }
    bool IsLoading() const { return entry && entry->Running(); }
    bool HasFailed() const { return entry && entry->hasFailed; }

    bool operator==(const Asset& other) const { return address == other.address; }

private:
    std::string address;
    std::shared_ptr<AssetEntry> entry;
};

/// In content an asset is its address, which must exist.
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

/// A tree of objects to copy, with World::Spawn, once it is loaded.
struct Template {
    std::string address;
};
template <>
struct AssetKind<Template> {
    static bool Exists(Content& content, const std::string& address);
    static std::shared_ptr<const Template> Read(Content& content, const std::string& address);
};

}  // namespace Corvane::Engine
