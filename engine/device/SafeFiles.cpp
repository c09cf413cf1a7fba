#include "engine/device/SafeFiles.h"

#include <cerrno>
#include <fstream>
#include <set>
#include <utility>

#include <fcntl.h>
#include <unistd.h>

namespace Corvane::Engine {

namespace {

namespace fs = std::filesystem;

fs::path TemporaryName(fs::path file) { return file += ".new"; }
fs::path FolderOf(const fs::path& file) { return file.has_parent_path() ? file.parent_path() : "."; }

bool WriteAll(int descriptor, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t written = write(descriptor, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        bytes.remove_prefix(size_t(written));
    }
    return true;
}

/// Flushes a folder to disk, so that renamed files in it survive a power failure.
bool FlushFolder(const fs::path& folder) {
    const int descriptor = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (descriptor < 0) return false;
    const bool isFlushed = fsync(descriptor) == 0 || errno == EINVAL;  // EINVAL: the file system doesn't need this
    close(descriptor);
    return isFlushed;
}

}  // namespace

AtomicFileWriter::~AtomicFileWriter() {
    for (const fs::path& file : filesToRename) unlink(TemporaryName(file).c_str());
}

bool AtomicFileWriter::RecordFailure(const fs::path& file) {
    failure = {file, errno};
    return false;
}

void AtomicFileWriter::AddFile(const fs::path& file, std::string_view bytes, bool isReadableByOwnerOnly) {
    pendingFiles.push_back({file, std::string(bytes), isReadableByOwnerOnly});
}

std::vector<fs::path> AtomicFileWriter::PendingFilePaths() const {
    std::vector<fs::path> files;
    for (const PendingFile& pendingFile : pendingFiles) files.push_back(pendingFile.file);
    return files;
}

bool AtomicFileWriter::WriteTemporaryFile(const PendingFile& pendingFile) {
    const auto& [file, bytes, isReadableByOwnerOnly] = pendingFile;
    const fs::path temporaryFile = TemporaryName(file);
    unlink(temporaryFile.c_str());  // a file left over from an interrupted run may have the wrong permissions
    const int descriptor =
        open(temporaryFile.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, isReadableByOwnerOnly ? 0600 : 0644);
    if (descriptor < 0) return RecordFailure(file);
    filesToRename.push_back(file);
    const bool isWritten = WriteAll(descriptor, bytes) && fsync(descriptor) == 0;
    if (!isWritten) RecordFailure(file);
    const bool isClosed = close(descriptor) == 0;
    return isWritten && (isClosed || RecordFailure(file));
}

bool AtomicFileWriter::Commit() {
    for (const PendingFile& pendingFile : std::exchange(pendingFiles, {})) {
        if (!WriteTemporaryFile(pendingFile)) return false;
    }
    std::set<fs::path> folders;
    while (!filesToRename.empty()) {
        const fs::path& file = filesToRename.front();
        if (rename(TemporaryName(file).c_str(), file.c_str()) != 0) return RecordFailure(file);
        folders.insert(FolderOf(file));
        filesToRename.erase(filesToRename.begin());
    }
    for (const fs::path& folder : folders) {
        if (!FlushFolder(folder)) return RecordFailure(folder);
    }
    return true;
}

bool WriteFileAtomically(const fs::path& file, std::string_view bytes, bool isReadableByOwnerOnly) {
    std::error_code error;
    fs::create_directories(FolderOf(file), error);
    AtomicFileWriter writes;
    writes.AddFile(file, bytes, isReadableByOwnerOnly);
    const bool isWritten = writes.Commit();
    if (!isWritten) errno = writes.GetFailure()->errorCode;
    return isWritten;
}

std::optional<std::string> ReadFile(const fs::path& file) {
    constexpr uintmax_t kMaxSize = 1 << 24;  // saved files are smaller, but a damaged disk may report any size
    std::error_code error;
    if (!fs::is_regular_file(file, error)) return std::nullopt;
    std::string bytes(std::min(fs::file_size(file, error), kMaxSize), '\0');
    std::ifstream stream(file, std::ios::binary);
    if (!stream.read(bytes.data(), std::streamsize(bytes.size()))) return std::nullopt;
    return bytes;
}

}  // namespace Corvane::Engine
