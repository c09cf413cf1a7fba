#pragma once

#include <map>
#include <variant>

#include "engine/device/DataFolder.h"
#include "engine/device/SafeFiles.h"

namespace Corvane::Engine {

/// Key-value pairs that persist between runs. They are saved when the app is paused, loses focus or quits. If there is
/// a window, they are also saved shortly after each change, because phones kill apps without notice. The previous file
/// is kept as a backup.
class Preferences {
public:
    explicit Preferences(World& world);
    ~Preferences();

    int GetInt(std::string_view key, int fallback = 0) const;
    std::string GetString(std::string_view key, std::string_view fallback = {}) const;
    void SetInt(std::string_view key, int value) { Set(key, value); }
    void SetString(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
    bool Contains(std::string_view key) const { return values.contains(key); }
    void Remove(std::string_view key);

    /// Saves immediately. Returns false if writing fails, in which case the values stay in memory until the next save.
    bool Save();
    /// Saves on a worker thread and returns true immediately. If a save is already running, another one follows it. If
    /// there is no window, calls Save instead.
    bool SaveInBackground();
    /// Whether a save is running or pending.
    bool IsSaving() const { return runningSave || needsAnotherSave; }
    /// Waits until the running save has finished.
    void WaitForSave();
    /// Waits for the running save, but only if it is writing `file`. Call this before reading a file whose name is
    /// stored in the preferences.
    void WaitForSave(const std::filesystem::path& file);

    /// Suspends saving until ResumeSaving has been called the same number of times. Meanwhile, Save returns true
    /// without writing.
    void SuspendSaving() { ++suspendCount; }
    void ResumeSaving() { --suspendCount; }

    /// A service that stores files whose names are in the preferences, e.g. saved games. These files and the
    /// preferences are always saved together.
    class SaveParticipant {
    public:
        virtual ~SaveParticipant() = default;
        virtual bool IsDirty() = 0;
        /// Adds all changed files to the save and stores their names in the preferences. Use names that the last saved
        /// preferences don't contain, so that the previous save stays intact. Return false to cancel the save.
        virtual bool AddFiles(AtomicFileWriter& writer) = 0;
        /// Called after a save. `hasSucceeded` is true if all files were written. Otherwise, `failure` is the file that
        /// couldn't be written, or nullopt if the save was cancelled.
        virtual void OnSaveEnded(bool hasSucceeded, const std::optional<AtomicFileWriter::Failure>& failure) = 0;
    };
    void SetSaveParticipant(SaveParticipant* value) {
        WaitForSave();
        saveParticipant = value;
    }

private:
    using Value = std::variant<int, std::string>;
    using Values = std::map<std::string, Value, std::less<>>;
    struct PendingSave;
    void Set(std::string_view key, Value value);
    void MarkDirty();
    void AutoSave();
    void Load();
    bool Parse(const std::string& text);
    void RewriteFile(const std::string& text);
    static std::string Serialize(const Values& values);
    std::shared_ptr<PendingSave> BeginSave();
    void EndSave(const PendingSave& save);

    World& world;
    std::filesystem::path file, backupFile;
    Values values;
    std::string savedText, backupText;
    SaveParticipant* saveParticipant = nullptr;
    std::shared_ptr<PendingSave> runningSave;
    int suspendCount = 0;
    bool isDirty = false;
    bool needsAnotherSave = false;
    // Frame counters for automatic saves. `framesSinceFirstChange` is 0 if there are no unsaved changes.
    int framesSinceFirstChange = 0, framesSinceLastChange = 0;
};

}  // namespace Corvane::Engine
