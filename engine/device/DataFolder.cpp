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
    if (path.empty()) MakeTemporary();
    return path;
}

void DataFolder::MakeTemporary() {
    std::string made = fs::temp_directory_path() / "data-XXXXXX";
    if (!mkdtemp(made.data())) Fail("there is no room for temporary files");
    path = made;
    isTemporary = true;
}

DataFolder::~DataFolder() {
    if (lock >= 0) close(lock);
    std::error_code error;
    if (isTemporary) fs::remove_all(path, error);
}

bool DataFolder::Lock() {
    std::error_code error;
    fs::create_directories(Path(), error);
    lock = open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (lock < 0) return true;  // nothing can be saved here, so nothing can be lost
    // A run that was just killed may not have ended yet.
    for (int tries = 0; flock(lock, LOCK_EX | LOCK_NB) != 0; ++tries) {
        if (errno != EWOULDBLOCK && errno != EINTR) return true;  // the file system doesn't support locks
        if (tries == 50) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return true;
}

void DataFolder::UseCopy() {
    const fs::path original = path, preferences = original / "preferences.json";
    MakeTemporary();
    // If the other run changes its preferences during the copy, the files that they refer to may have changed, too.
    for (int tries = 0; tries < 100; ++tries) {
        const auto before = ReadFile(preferences);
        std::error_code error;
        for (const auto& entry : fs::directory_iterator(original, error)) {
            if (!entry.is_regular_file(error) || entry.path().extension() == ".new") continue;
            fs::copy_file(entry.path(), path / entry.path().filename(), fs::copy_options::overwrite_existing, error);
        }
        if (ReadFile(preferences) == before) return;
    }
}

fs::path DataFolder::OfUser(std::string_view application) {
    char* const found = SDL_GetPrefPath(nullptr, std::string(application).c_str());
    const fs::path folder = found ? found : "";
    SDL_free(found);
    return folder;
}

}  // namespace Corvane::Engine
