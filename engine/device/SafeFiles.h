#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Corvane::Engine {

/// Replaces files atomically. All new files are first written next to the old ones and flushed to the disk, then
/// renamed in the order in which they were added.
class SafeWrites {
public:
    SafeWrites() = default;
    SafeWrites(const SafeWrites&) = delete;
    SafeWrites& operator=(const SafeWrites&) = delete;
    ~SafeWrites();  ///< deletes temporary files that weren't committed

    /// Adds a file, to be written by Finish. A private file can only be read by its owner.
    void Add(const std::filesystem::path& file, std::string_view bytes, bool isPrivate = false);
    /// The files added since the last Finish.
    std::vector<std::filesystem::path> Files() const;
    /// Writes all files. Returns true once they would survive a power failure. Can be called on any thread.
    bool Finish();

    /// The file that could not be written, with the system's error number.
    struct Failure {
        std::filesystem::path file;
        int error;
    };
    const std::optional<Failure>& Problem() const { return failure; }

private:
    struct Addition {
        std::filesystem::path file;
        std::string bytes;
        bool isPrivate;
    };
    bool WriteBeside(const Addition& addition);
    bool Refuse(const std::filesystem::path& file);

    std::vector<Addition> additions;
    std::vector<std::filesystem::path> unfinished;
    std::optional<Failure> failure;
};

/// Replaces a file atomically. Creates its folder if necessary.
bool WriteFileSafely(const std::filesystem::path& file, std::string_view bytes, bool isPrivate = false);
std::optional<std::string> ReadFile(const std::filesystem::path& file);

}  // namespace Corvane::Engine
