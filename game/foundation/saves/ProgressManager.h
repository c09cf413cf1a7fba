#pragma once

#include <typeindex>

#include "game/foundation/saves/CommitWriter.h"

namespace Corvane::KeldarFootball {

class ProgressManager;

/// Base class for the saved progress of a game mode: a save object that is stored in a pair of files. Each mode derives
/// its own store, which defines the file names and the type of the save object.
class IGameModeProgressNoKit : public CommittedStore {
public:
    /// Saves the progress together with all other unsaved changes. Implementations call SaveProgress(object). Usually,
    /// a worker thread writes the files, and this returns true before that. If writing fails, the store stays dirty.
    /// Inside a SaveTransaction, this only marks the store as changed, and is called again on commit.
    virtual bool SaveProgress() = 0;
    /// Loads the save object, unless it is already loaded.
    bool LoadProgress() { return ReadProgress(false); }
    /// Loads the save object again, in case the files have changed.
    bool ReloadProgress() { return ReadProgress(true); }

    virtual int Version() const { return 0; }         ///< version of the loaded save object
    virtual int CurrentVersion() const { return 0; }  ///< version of the save objects that this release writes
    virtual bool WasUpdated() const { return false; }

    virtual std::string_view SaveFileName() const = 0;
    virtual std::string_view ProgressIndexKey() const = 0;
    Core::File SaveFile(int index) const;
    int CurrentIndex() const;

    /// Loads two stores that are always saved in the same commit. If one store falls back to its older file, so does
    /// the other, so that both come from the same commit. `areConsistent` returns whether the two save objects fit
    /// together. If they don't, both stores fall back.
    static bool LoadTogether(IGameModeProgressNoKit& a, IGameModeProgressNoKit& b,
                             const std::function<bool()>& areConsistent);

    bool IsLoaded() const { return _loaded; }
    Core::LoadResponse LastLoadResponse() const { return _lastLoadResponse; }
    /// True if loading failed because the files couldn't be read. Damaged files count as missing once they have been
    /// set aside.
    bool HasLoadError() const;
    void SetProgressManager(ProgressManager* manager) { _m = manager; }

protected:
    /// Called by LoadProgress and ReloadProgress. Implementations pass their save object to the overload below.
    virtual bool ReadProgress(bool /*force*/) { return false; }

    template <Described T>
    bool SaveProgress(const T& save) {
        if (!isBeingWritten) return SaveChanges();
        const auto document = NewJson();
        Codec<T>::Write(save, *document);
        return AddToCommit(*document);
    }

    /// Reads the saved document into `save`. If nothing was loaded, `save` stays unchanged. Members that can't be read
    /// keep their defaults, and the errors are logged.
    template <Described T>
    bool ReadProgress(T& save, bool force, bool oldFormat = false) {
        const auto parse = [&](const Json& document) {
            JsonReader reader{std::string(SaveFileName())};
            reader.ignoresUnknownFields = true;
            T loaded;
            Codec<T>::Read(document, loaded, reader);
            LogProblems(reader);
            std::swap(save, loaded);
            if (IsSaveValid()) return true;
            std::swap(save, loaded);
            return false;
        };
        if (!Read(parse, force, oldFormat)) return _loaded;
        OnSaveFileLoadSuccess();
        return true;
    }
    /// Validates the ids, ranges and sizes in the save object that was just read. If this returns false, the previous
    /// object is restored and the older file is read.
    virtual bool IsSaveValid() const { return true; }
    /// Called when a save object has been read and validated.
    virtual void OnSaveFileLoadSuccess() {}

    bool _loaded = false;
    ProgressManager* _m = nullptr;
    Core::LoadResponse _lastLoadResponse = Core::LoadResponse::None;

private:
    bool WriteContent() final;
    bool AddToCommit(Json& document);
    bool Read(const std::function<bool(const Json&)>& parse, bool force, bool oldFormat);
    static void LogProblems(const JsonReader& reader);
    static constexpr int kAnyCommit = std::numeric_limits<int>::max();
    int loadedCommit = 0;           // commit that wrote the loaded file
    int newestCommit = kAnyCommit;  // newest commit that may be loaded
    bool isBeingWritten = false;
};

/// A progress store that also remembers which kit the player chose for the mode.
class IGameModeProgress : public IGameModeProgressNoKit {
public:
    virtual void SetCurrentKit(KitType /*type*/, int /*kitId*/, bool /*save*/) {}
    virtual void GetCurrentKit(KitType& type, int& kitId) const {
        type = KitType::Home;
        kitId = 0;
    }
};

/// The saved state of one node on a map.
class BaseCareerProgressItem {
public:
    BaseCareerProgressItem() = default;
    explicit BaseCareerProgressItem(int levelId) : levelId(levelId) {}
    virtual ~BaseCareerProgressItem() = default;
    static void Describe(Type<BaseCareerProgressItem>& type);

    int levelId = 0;
    bool open = false;  ///< whether the player has unlocked the node
    bool completed = false, seen = false, wasPlayed = false;

    virtual int NumStars() const { return 0; }
    virtual void SetStars(int) {}
};

/// Owns the progress stores of all modes. Each store is created on first use.
class ProgressManager {
public:
    explicit ProgressManager(World&);
    ~ProgressManager();
    static ProgressManager& Instance() { return World::Get().GetService<ProgressManager>(); }

    /// Returns the store with this type and name, and creates it on first use. Competitions of the same kind share a
    /// type, so they need a name. `args` are passed to the store's constructor.
    template <class T, class... Args>
    T& Get(std::string_view name = {}, const Args&... args) {
        if (IGameModeProgressNoKit* existing = Find(typeid(T), name)) return static_cast<T&>(*existing);
        auto* created = new T(args...);
        Add(typeid(T), name, created);
        return *created;
    }

    bool HasDirty() const;
    /// Saves all changes, or nothing if any write fails.
    bool SaveDirty();

private:
    IGameModeProgressNoKit* Find(std::type_index type, std::string_view name) const;
    /// Takes ownership of a new store.
    void Add(std::type_index type, std::string_view name, IGameModeProgressNoKit* store);

    struct Store {
        std::type_index type;
        std::string name;
        std::unique_ptr<IGameModeProgressNoKit> store;
    };
    std::vector<Store> stores;
};

}  // namespace Corvane::KeldarFootball
