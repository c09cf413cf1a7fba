#pragma once

#include "game/foundation/basics/Core.h"

namespace Corvane::Engine {
class AtomicFileWriter;
}

namespace Corvane::KeldarFootball {

/// A pair of files that are written alternately, so that one of them always survives a failed save. The preferences
/// store which file is current, and its hash.
class AlternatingFiles {
public:
    enum class FileStatus {
        Valid,
        Invalid,  ///< empty, corrupt, or doesn't match its hash
        Missing,
        Unreadable,  ///< disk error, so the content may still be intact
    };
    /// The keys that store the number of the last commit: kCommitNumberPreferenceKey in the preferences,
    /// kCommitNumberJsonKey in each saved document.
    static constexpr std::string_view kCommitNumberPreferenceKey = "savesCommit", kCommitNumberJsonKey = "commit";

    /// The number of the commit that wrote `document`, or 0 if it was saved by a release without commit numbers.
    static int ReadCommitNumber(const Json& document);

    AlternatingFiles(std::string_view name, std::string_view indexKey) : name(name), indexKey(indexKey) {}

    /// The path of one of the two files, such as "careerProgress.save" for index 0 and "careerProgress-1.save" for
    /// index 1.
    Core::File FilePath(int index) const;
    int CurrentFileIndex() const;

    /// Queues a write to the file that isn't current. That file becomes current when the preferences are flushed. If
    /// `isReadableByOwnerOnly` is true, only the file's owner can read it.
    void QueueWrite(AtomicFileWriter& writer, std::string_view bytes, bool isReadableByOwnerOnly) const;

    /// A callback that parses the content of a file, and sets `commitNumber` to the number of the commit that wrote it.
    using ContentParser = std::function<Core::LoadResponse(std::string_view bytes, int& commitNumber)>;
    /// Loads the current file. If it is missing or corrupt, loads the other file and makes it current. Corrupt files
    /// are renamed. `firstError` is set to the first error, if any.
    FileStatus Load(const ContentParser& parse, std::optional<Core::LoadResponse>& firstError) const;

    /// Renames both files to "*.bad1", "*.bad2" and so on, so that the next save doesn't overwrite them.
    void Quarantine() const;
    static void Quarantine(const Core::File& file);

private:
    struct FileReadResult {
        FileStatus status;
        Core::LoadResponse response;
        int commitNumber;
    };
    FileReadResult ReadAndParse(int index, const ContentParser& parse) const;
    std::string HashKey(int index) const { return indexKey + "_hash" + std::to_string(index); }

    std::string name, indexKey;
};

}  // namespace Corvane::KeldarFootball
