#pragma once

#include <map>
#include <variant>

#include "engine/device/DataFolder.h"
#include "engine/device/SafeFiles.h"

namespace Corvane::Engine {

/// Small values that are kept between runs. Written by Flush, when the app pauses, loses the focus or quits, and in the
/// destructor, for code that saves during shutdown. While somebody plays, also shortly after the last change, because
/// phones kill apps without notice. The previous version is kept as a backup.
class Preferences {
public:
    explicit Preferences(World& world);
    ~Preferences();

    int GetInt(std::string_view key, int otherwise = 0) const;
    std::string GetText(std::string_view key, std::string_view otherwise = {}) const;
    void SetInt(std::string_view key, int value) { Set(key, value); }
    void SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
    bool Has(std::string_view key) const { return values.contains(key); }
    void Remove(std::string_view key);

    /// Returns false if writing fails. The values then stay in memory until the next flush.
    bool Flush();
    /// Like Flush, but while somebody plays, a worker writes the files and this returns true immediately. Calls during
    /// that time cause another save.
    bool Save();
    /// Whether something that Save should write isn't on the disk yet.
    bool IsSaving() const { return saving || savesAgain; }
    /// Waits for a running save.
    void WaitForSave();
    /// Waits only if it writes this file. Call this before reading a file that the values refer to.
    void WaitForSave(const std::filesystem::path& file);

    /// Until Release has been called as often as this, flushes write nothing and return true.
    void Hold() { ++holds; }
    void Release() { --holds; }

    /// A service with files that the values refer to. A flush updates both together.
    class Companion {
    public:
        virtual ~Companion() = default;
        virtual bool IsDirty() = 0;
        /// Adds files under names that the saved values don't use, and stores these names in the values. Returning
        /// false cancels the flush.
        virtual bool Write(SafeWrites& files) = 0;
        /// Called after a flush, with the problem if it failed. The values then refer to the old files again.
        virtual void OnFlushEnded(bool isOnDisk, const std::optional<SafeWrites::Failure>& problem) = 0;
    };
    void SetCompanion(Companion* value) {
        WaitForSave();
        companion = value;
    }

private:
    using Value = std::variant<int, std::string>;
    using Values = std::map<std::string, Value, std::less<>>;
    struct Writing;  // a flush in progress
    void Set(std::string_view key, Value value);
    void MarkDirty();
    void AutoSave();
    void Load();
    bool Read(const std::string& text);
    void Replace(const std::string& text);
    static std::string TextOf(const Values& values);
    std::shared_ptr<Writing> BeginWriting();
    void EndWriting(const Writing& writing);

    World& world;
    std::filesystem::path file, fileBefore;
    Values values;
    std::string written, writtenBefore;  // contents of these files
    Companion* companion = nullptr;
    std::shared_ptr<Writing> saving;  // in progress on a worker
    int holds = 0;
    bool isDirty = false;
    bool savesAgain = false;
    // Frames since the first and since the last unsaved change. 0: there is none.
    int sinceFirst = 0, sinceLast = 0;
};

}  // namespace Corvane::Engine
