#pragma once

#include "game/foundation/basics/Core.h"

namespace Corvane::Engine {
class SafeWrites;
}

namespace Corvane::KeldarFootball {

/// Two files that take turns, so that whatever happens during a save, one whole file is left. A preference names the
/// current one, another keeps its hash. Every store that must not lose anything is kept this way.
class TwinFiles {
public:
    enum class Outcome {
        Good,
        Bad,  ///< empty, damaged, or not what was written
        Missing,
        Unreachable,  ///< the disk refuses: nothing is known about the content
    };
    /// The number of the last commit: a preference, and a member of each saved document.
    static constexpr std::string_view CommitKey = "savesCommit", CommitMember = "commit";

    /// 0 for documents of releases that did not count.
    static int CommitOf(const Json& document);

    TwinFiles(std::string_view name, std::string_view indexKey) : name(name), indexKey(indexKey) {}

    /// "careerProgress.save" and "careerProgress-1.save".
    Core::File FileOf(int index) const;
    int CurrentIndex() const;

    /// Adds the file that is not current, and makes the preferences name it: for good with their next flush.
    void Write(SafeWrites& files, std::string_view bytes, bool isPrivate) const;

    /// Is given the bytes that a file should hold. Says whether they can be used, and by which commit they came.
    using Take = std::function<Core::LoadResponse(std::string_view bytes, int& commit)>;
    /// Reads the current file, or its twin where the current one is bad or missing. The twin is current from then on,
    /// and the bad file is set aside. `problem` is the first one, if there was any.
    Outcome Load(const Take& take, std::optional<Core::LoadResponse>& problem) const;

    /// Moves both files out of the way, for a fresh start that destroys nothing.
    void SetAside() const;
    static void SetAside(const Core::File& file);

private:
    struct Look {
        Outcome outcome;
        Core::LoadResponse response;
        int commit;
    };
    Look LookAt(int index, const Take& take) const;
    std::string HashKey(int index) const { return indexKey + "_hash" + std::to_string(index); }

    std::string name, indexKey;
};

}  // namespace Corvane::KeldarFootball
