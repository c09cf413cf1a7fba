#pragma once

#include <filesystem>

#include "engine/scene/World.h"

namespace Corvane::Engine {

/// The folder for the player's preferences, saves and keys. Until SetPath is called, this is a temporary folder, so
/// that tests and tools never touch a player's saves.
class DataFolder {
public:
    explicit DataFolder(World&) {}
    ~DataFolder();

    const std::filesystem::path& Path();
    /// Sets the folder. Must be called before any of its files are read.
    void SetPath(std::filesystem::path value) { path = std::move(value); }

    /// Locks the folder until this process ends, even if it crashes. Returns false if another process has already
    /// locked it.
    bool TryLock();
    /// Switches to a temporary copy of the folder, which is deleted when the world is destroyed.
    void SwitchToTemporaryCopy();

    /// The system's standard folder for an application's user data.
    static std::filesystem::path UserDataPath(std::string_view applicationName);

private:
    void CreateTemporaryFolder();

    std::filesystem::path path;
    bool isTemporary = false;
    int lockFileDescriptor = -1;
};

}  // namespace Corvane::Engine
