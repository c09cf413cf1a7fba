#pragma once

#include "game/foundation/basics/Core.h"

namespace Corvane::Engine {
class AtomicFileWriter;
}

namespace Corvane::KeldarFootball {

/// Two files that are written alternately, so that one stays intact whatever happens during a save. One preference
/// names the current file, another holds its hash. Used by every store that must not lose data.
class AlternatingFiles {
public:
    enum class Outcome {
        Good,
        Bad,  ///< empty, damaged, or not what was written last
        Missing,
        Unreachable,  ///< disk error, so nothing is known about the content
    };
    /// The number of the last commit, in the preferences and in each saved document.
    static constexpr std::string_view CommitKey = "savesCommit", CommitMember = "commit";

    /// The commit that wrote a document; 0 if its release had no commit numbers.
    static int CommitOf(const Json& document);

    AlternatingFiles(std::string_view name, std::string_view indexKey) : name(name), indexKey(indexKey) {}

    /// "careerProgress.save" and "careerProgress-1.save".
    Core::File FileOf(int index) const;
    int CurrentIndex() const;

    /// Queues a write to the file that isn't current. That file becomes current when the preferences are flushed.
    void Write(AtomicFileWriter& files, std::string_view bytes, bool isPrivate) const;

    /// Parses a file's content. Returns whether the content can be used, and outputs the commit that wrote it.
    using ContentParser = std::function<Core::LoadResponse(std::string_view bytes, int& commit)>;
    /// Reads the current file, or the other one if the current file is bad or missing. The other file then becomes
    /// current, and a bad file is set aside. `problem` is the first problem, if any.
    Outcome Load(const ContentParser& parse, std::optional<Core::LoadResponse>& problem) const;

    /// Renames both files, so that a new save doesn't overwrite them.
    void SetAside() const;
    static void SetAside(const Core::File& file);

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
