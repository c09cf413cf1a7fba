#pragma once

#include "engine/device/Preferences.h"
#include "game/foundation/saves/AlternatingFiles.h"

namespace Corvane::KeldarFootball {

/// Base class for stores that are saved in their own pair of files. All changed stores are written to disk together.
class TransactionalStore : public Entity {
public:
    bool IsDirty() const { return _isDirty && _canWrite; }

protected:
    friend class CommitWriter;

    /// Saves this store together with all other unsaved changes. Inside a SaveTransaction, only marks the store as
    /// changed.
    bool SaveChanges();
    /// Passes the store's content to CommitWriter::QueueWrite. Returns false on failure.
    virtual bool WriteContent() = 0;

    bool _isDirty = false;
    bool _canWrite = true;  ///< false after a read error, so that files that may be intact aren't overwritten
};

/// Writes all changed stores to disk as a single atomic commit. Each store writes to the one of its two files that
/// isn't current. Flushing the preferences then makes all new files current at once.
class CommitWriter final : public Preferences::SaveParticipant {
public:
    explicit CommitWriter(World& world);
    ~CommitWriter() override;
    static CommitWriter& Instance() { return World::Get().GetService<CommitWriter>(); }
    /// Raised when a commit has been written to disk.
    static Event<> CommitSaved;

    /// Registers a store, so that commits include it whenever it has changed. The store may be destroyed at any time.
    void RegisterStore(TransactionalStore& store);

    // The number of the current or latest commit, which stores include in their documents.
    int CurrentCommitNumber() const;
    bool QueueWrite(const AlternatingFiles& files, std::string_view bytes, bool isReadableByOwnerOnly = false);

private:
    bool IsDirty() override;
    bool AddFiles(AtomicFileWriter& writer) override;
    void OnSaveEnded(bool hasSucceeded, const std::optional<AtomicFileWriter::Failure>& failure) override;

    Preferences& preferences;
    std::vector<Ref<TransactionalStore>> stores, storesBeingSaved;
    AtomicFileWriter* currentWriter = nullptr;
};

}  // namespace Corvane::KeldarFootball
