#pragma once

#include <filesystem>

#include "engine/scene/World.h"

namespace Corvane::Engine {

/// The folder for the player's preferences, saves and keys. Until a path is set, it is a temporary one, so that tests
/// and tools never touch a player's saves.
class DataFolder {
public:
    explicit DataFolder(World&) {}
    ~DataFolder();

    const std::filesystem::path& Path();
    /// Call this before anything is read from the folder.
    void SetPath(std::filesystem::path value) { path = std::move(value); }

    /// Locks the folder until this process ends, even by a crash. Returns false if another run has already locked it.
    bool Lock();
    /// Switches to a temporary copy of the folder, which is deleted with the world.
    void UseCopy();

    /// The system's folder for an application's user data.
    static std::filesystem::path UserDataPath(std::string_view application);

private:
    void CreateTemporaryFolder();

    std::filesystem::path path;
    bool isTemporary = false;
    int lock = -1;
};

}  // namespace Corvane::Engine
