#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <variant>

#include "engine/scene/World.h"

namespace Corvane::Engine {

/// Writes a whole file or leaves the old one: to a temporary file, flushed to the disk, then renamed. Only its owner
/// can read it if it is private. Makes the folder if there is none.
bool WriteFileSafely(const std::filesystem::path& file, std::string_view bytes, bool isPrivate = false);
std::optional<std::string> ReadFile(const std::filesystem::path& file);

/// Where this player's files live: preferences, saves, keys. Until it is set, in a folder that goes with the world, so
/// that tests and tools never touch what a player has saved.
class DataFolder {
public:
    explicit DataFolder(World&) {}
    ~DataFolder();

    const std::filesystem::path& Path();
    /// Before anything is read from it.
    void SetPath(std::filesystem::path value) { path = std::move(value); }

    /// The folder that the system gives a user's application.
    static std::filesystem::path OfUser(std::string_view application);

private:
    std::filesystem::path path;
    bool isTemporary = false;
};

/// Small values that outlive the run. Written on Flush, when the app pauses, loses the focus or quits, and at the very
/// end, for those who save while they go.
class Preferences {
public:
    explicit Preferences(World& world);
    ~Preferences() { Flush(); }

    int GetInt(std::string_view key, int otherwise = 0) const;
    std::string GetText(std::string_view key, std::string_view otherwise = {}) const;
    void SetInt(std::string_view key, int value) { Set(key, value); }
    void SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
    bool Has(std::string_view key) const { return values.contains(key); }
    void Remove(std::string_view key);
    void Clear();

    /// False if the disk refuses; the values stay in memory and go with the next flush.
    bool Flush();

private:
    using Value = std::variant<int, std::string>;
    void Set(std::string_view key, Value value);
    void Load();

    std::filesystem::path file;
    std::map<std::string, Value, std::less<>> values;
    bool isDirty = false;
};

}  // namespace Corvane::Engine
