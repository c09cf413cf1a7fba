#include "engine/device/DataFolder.h"

#include <cerrno>
#include <chrono>
#include <thread>

#include <SDL_filesystem.h>
#include <SDL_stdinc.h>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "engine/base/Log.h"
#include "engine/device/SafeFiles.h"

namespace Corvane::Engine {

namespace fs = std::filesystem;

const fs::path& DataFolder::Path() {
    if (path.empty()) CreateTemporaryFolder();
    return path;
}

void DataFolder::CreateTemporaryFolder() {
    std::string folder = fs::temp_directory_path() / "data-XXXXXX";
    if (!mkdtemp(folder.data())) Fail("cannot create a temporary folder");
    path = folder;
    isTemporary = true;
}

DataFolder::~DataFolder() {
    if (lockFileDescriptor >= 0) close(lockFileDescriptor);
    std::error_code error;
    if (isTemporary) fs::remove_all(path, error);
}

bool DataFolder::TryLock() {
    std::error_code error;
    fs::create_directories(Path(), error);
    lockFileDescriptor = open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (lockFileDescriptor < 0) return true;  // nothing can be saved here, so two runs can't conflict
    // Retry for half a second, because a process that was just killed may still hold the lock.
    for (int attempt = 0; flock(lockFileDescriptor, LOCK_EX | LOCK_NB) != 0; ++attempt) {
        if (errno != EWOULDBLOCK && errno != EINTR) return true;  // the file system doesn't support locks
        if (attempt == 50) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return true;
}

void DataFolder::SwitchToTemporaryCopy() {
    const fs::path original = path, preferences = original / "preferences.json";
    CreateTemporaryFolder();
    // If another instance saves during the copy, copy everything again. Otherwise, the copied preferences could refer
    // to files that are missing.
    for (int attempt = 0; attempt < 100; ++attempt) {
        const auto preferencesBefore = ReadFile(preferences);
        std::error_code error;
        for (const auto& entry : fs::directory_iterator(original, error)) {
            if (!entry.is_regular_file(error) || entry.path().extension() == ".new") continue;
            fs::copy_file(entry.path(), path / entry.path().filename(), fs::copy_options::overwrite_existing, error);
        }
        if (ReadFile(preferences) == preferencesBefore) return;
    }
}

fs::path DataFolder::UserDataPath(std::string_view applicationName) {
    char* const foundPath = SDL_GetPrefPath(nullptr, std::string(applicationName).c_str());
    const fs::path folder = foundPath ? foundPath : "";
    SDL_free(foundPath);
    return folder;
}

}  // namespace Corvane::Engine
