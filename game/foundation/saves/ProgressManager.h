#pragma once

#include <typeindex>

#include "game/foundation/saves/CommitWriter.h"

namespace Corvane::KeldarFootball {

class ProgressManager;

/// Base class for the saved progress of a game mode. Subclasses define the file names and the type of the save object.
class IGameModeProgressNoKit : public TransactionalStore {
public:
    /// Saves the progress together with all other unsaved changes. Inside a SaveTransaction, only marks the store as
    /// changed. Most files are written later by a worker thread. If writing fails, the store stays dirty.
    ///
    /// Subclasses pass their save object to the overload below.
    virtual bool SaveProgress() = 0;
    /// Loads the save object, unless it is already loaded.
    bool LoadProgress() { return ReadProgress(false); }
    /// Loads the save object again, in case its files have changed.
    bool ReloadProgress() { return ReadProgress(true); }

    virtual int Version() const { return 0; }         ///< version of the loaded save object
    virtual int CurrentVersion() const { return 0; }  ///< version of the save objects that this release writes
    virtual bool WasUpdated() const { return false; }

    virtual std::string_view SaveFileName() const = 0;
    virtual std::string_view ProgressIndexKey() const = 0;
    Core::File SaveFile(int index) const;
    int CurrentIndex() const;

    /// Loads two stores that are always saved together. Falls back to older files until both come from the same commit
    /// and `areConsistent` returns true. Returns false if there are no such files.
    static bool LoadConsistentPair(IGameModeProgressNoKit& firstStore, IGameModeProgressNoKit& secondStore,
                                   const std::function<bool()>& areConsistent);

    bool IsLoaded() const { return _loaded; }
    Core::LoadResponse LastLoadResponse() const { return _lastLoadResponse; }
    /// Whether loading failed because of a disk error. Corrupt files don't count, because they are treated as missing.
    bool HasLoadError() const;
    void SetProgressManager(ProgressManager* manager) { _m = manager; }

protected:
    /// Loads the save object. If `force` is true, loads it again even if it is already loaded. Subclasses pass their
    /// save object to the overload below.
    virtual bool ReadProgress(bool /*force*/) { return false; }

    template <Described T>
    bool SaveProgress(const T& save) {
        if (!isBeingWritten) return SaveChanges();
        const auto document = NewJson();
        Codec<T>::Write(save, *document);
        return AddToCommit(*document);
    }

    /// Loads the saved document into `save`, which stays unchanged if loading fails. Members that can't be read keep
    /// their default values, and the errors are logged.
    template <Described T>
    bool ReadProgress(T& save, bool force, bool isOldFormat = false) {
        const auto parse = [&](const Json& document) {
            JsonReadContext context{std::string(SaveFileName())};
            context.ignoreUnknownFields = true;
            T loaded;
            Codec<T>::Read(document, loaded, context);
            LogProblems(context);
            std::swap(save, loaded);
            if (IsSaveValid()) return true;
            std::swap(save, loaded);
            return false;
        };
        if (!Read(parse, force, isOldFormat)) return _loaded;
        OnSaveFileLoadSuccess();
        return true;
    }
    /// Whether the ids, ranges and sizes in the loaded save object are valid. If not, the older file is loaded instead.
    virtual bool IsSaveValid() const { return true; }
    /// Called when a save object has been loaded and validated.
    virtual void OnSaveFileLoadSuccess() {}

    bool _loaded = false;
    ProgressManager* _m = nullptr;
    Core::LoadResponse _lastLoadResponse = Core::LoadResponse::None;

private:
    bool WriteContent() final;
    bool AddToCommit(Json& document);
    bool Read(const std::function<bool(const Json&)>& parse, bool force, bool isOldFormat);
    static void LogProblems(const JsonReadContext& context);
    static constexpr int kAnyCommit = std::numeric_limits<int>::max();
    int loadedCommitNumber = 0;                  // commit that wrote the loaded file
    int newestAllowedCommitNumber = kAnyCommit;  // newest commit that may be loaded
    bool isBeingWritten = false;
};

/// A progress store that also remembers the kit selected for the game mode.
class IGameModeProgress : public IGameModeProgressNoKit {
public:
    virtual void SetCurrentKit(KitType /*type*/, int /*kitId*/, bool /*save*/) {}
    virtual void GetCurrentKit(KitType& type, int& kitId) const {
        type = KitType::Home;
        kitId = 0;
    }
};

/// The saved progress of a single node on a map.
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

    /// The store of type T, created on first use. `args` are passed to its constructor. `name` distinguishes stores of
    /// the same type, such as those of different cups.
    template <class T, class... Args>
    T& Get(std::string_view name = {}, const Args&... args) {
        if (IGameModeProgressNoKit* existing = Find(typeid(T), name)) return static_cast<T&>(*existing);
        auto* created = new T(args...);
        Add(typeid(T), name, created);
        return *created;
    }

    bool HasDirty() const;
    /// Saves all changes. If any write fails, nothing is saved.
    bool SaveDirty();

private:
    IGameModeProgressNoKit* Find(std::type_index type, std::string_view name) const;
    /// Takes ownership of a new store.
    void Add(std::type_index type, std::string_view name, IGameModeProgressNoKit* store);

    struct RegisteredStore {
        std::type_index type;
        std::string name;
        std::unique_ptr<IGameModeProgressNoKit> store;
    };
    std::vector<RegisteredStore> stores;
};

}  // namespace Corvane::KeldarFootball
