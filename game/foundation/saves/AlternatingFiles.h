#pragma once

#include "game/foundation/basics/Core.h"

namespace Corvane::Engine {
class AtomicFileWriter;
}

namespace Corvane::KeldarFootball {

/// A pair of files that are written alternately, so that one of them always survives a failed save. One preference
/// holds the index of the current file, another its hash. Used by every store that must not lose data.
class AlternatingFiles {
public:
    enum class Outcome {
        Valid,
        Invalid,  ///< empty, corrupt, or doesn't match its hash
        Missing,
        Unreadable,  ///< disk error, so the content may still be intact
    };
    /// The keys for the number of the last commit, in the preferences and in each saved document.
    static constexpr std::string_view CommitKey = "savesCommit", CommitMember = "commit";

    /// The number of the commit that wrote a document; 0 if it was saved by a release without commit numbers.
    static int CommitNumberOf(const Json& document);

    AlternatingFiles(std::string_view name, std::string_view indexKey) : name(name), indexKey(indexKey) {}

    /// The path of one of the two files: "careerProgress.save" for index 0, "careerProgress-1.save" for index 1.
    Core::File PathOf(int index) const;
    int CurrentIndex() const;

    /// Queues a write to the file that isn't current. It becomes the current file when the preferences are flushed.
    void Write(AtomicFileWriter& files, std::string_view bytes, bool isPrivate) const;

    /// Parses a file's content and outputs the number of the commit that wrote it. Returns whether the content is
    /// valid.
    using ContentParser = std::function<Core::LoadResponse(std::string_view bytes, int& commit)>;
    /// Reads the current file, or falls back to the other one if the current file is bad or missing. The other file
    /// then becomes current, and a bad file is renamed. `problem` is set to the first error, if any.
    Outcome Load(const ContentParser& parse, std::optional<Core::LoadResponse>& problem) const;

    /// Renames both files (to "*.bad1", "*.bad2" and so on), so that the next save doesn't overwrite them.
    void Quarantine() const;
    static void Quarantine(const Core::File& file);

private:
    struct FileState {
        Outcome outcome;
        Core::LoadResponse response;
        int commit;
    };
    FileState ReadState(int index, const ContentParser& parse) const;
    std::string HashKey(int index) const { return indexKey + "_hash" + std::to_string(index); }

    std::string name, indexKey;
};

}  // namespace Corvane::KeldarFootball
