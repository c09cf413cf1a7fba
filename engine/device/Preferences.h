#pragma once

#include <map>
#include <variant>

#include "engine/device/DataFolder.h"
#include "engine/device/SafeFiles.h"

namespace Corvane::Engine {

/// Small values that are kept between runs. They are saved when the app pauses, loses the focus or quits, and in the
/// destructor, for code that changes them during shutdown. With a window, they are also saved shortly after each
/// change, because phones kill apps without notice. The previous file is kept as a backup.
class Preferences {
public:
    explicit Preferences(World& world);
    ~Preferences();

    int GetInt(std::string_view key, int fallback = 0) const;
    std::string GetText(std::string_view key, std::string_view fallback = {}) const;
    void SetInt(std::string_view key, int value) { Set(key, value); }
    void SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
    bool Has(std::string_view key) const { return values.contains(key); }
    void Remove(std::string_view key);

    /// Saves now. Returns false if writing fails. The values then stay in memory until the next flush.
    bool Flush();
    /// Like Flush, but with a window, a worker writes the files and this returns true immediately. If a save is already
    /// running, another one follows.
    bool Save();
    /// True if a save is running or due.
    bool IsSaving() const { return runningSave || needsAnotherSave; }
    /// Waits for a running save.
    void WaitForSave();
    /// Waits only if the running save writes this file. Call this before reading a file that the values refer to.
    void WaitForSave(const std::filesystem::path& file);

    /// Until ResumeWrites has been called as often as SuspendWrites, Flush writes nothing and returns true.
    void SuspendWrites() { ++suspendCount; }
    void ResumeWrites() { --suspendCount; }

    /// A service with files that the values refer to. A flush saves both together.
    class LinkedStore {
    public:
        virtual ~LinkedStore() = default;
        virtual bool IsDirty() = 0;
        /// Adds changed files under names that the last saved values don't use, and stores these names in the values.
        /// Returning false cancels the flush.
        virtual bool AddFiles(AtomicFileWriter& files) = 0;
        /// Called after a flush. If it failed, the values refer to the old files again.
        virtual void OnFlushEnded(bool isOnDisk, const std::optional<AtomicFileWriter::Failure>& problem) = 0;
    };
    void SetLinkedStore(LinkedStore* value) {
        WaitForSave();
        linkedStore = value;
    }

private:
    using Value = std::variant<int, std::string>;
    using Values = std::map<std::string, Value, std::less<>>;
    struct PendingFlush;
    void Set(std::string_view key, Value value);
    void MarkDirty();
    void AutoSave();
    void Load();
    bool Parse(const std::string& text);
    void RewriteFile(const std::string& text);
    static std::string Serialize(const Values& values);
    std::shared_ptr<PendingFlush> BeginFlush();
    void EndFlush(const PendingFlush& flush);

    World& world;
    std::filesystem::path file, backupFile;
    Values values;
    std::string savedText, backupText;
    LinkedStore* linkedStore = nullptr;
    std::shared_ptr<PendingFlush> runningSave;
    int suspendCount = 0;
    bool isDirty = false;
    bool needsAnotherSave = false;
    // 0: no unsaved changes.
    int framesSinceFirstChange = 0, framesSinceLastChange = 0;
};

}  // namespace Corvane::Engine
