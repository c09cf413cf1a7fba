#pragma once

#include "game/foundation/basics/Core.h"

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

    TwinFiles(std::string_view name, std::string_view indexKey) : name(name), indexKey(indexKey) {}

    /// "careerProgress.save" and "careerProgress-1.save".
    Core::File FileOf(int index) const;
    int CurrentIndex() const;

    /// Writes the file that is not current, then makes it the current one, for good.
    bool Save(std::string_view bytes, const std::function<bool(const Core::File&)>& write) const;

    /// Reads the current file, or its twin where the current one is bad or missing. The twin is current from then on,
    /// and the bad file is set aside. `read` tells what it found and hands out the bytes.
    Outcome Load(const std::function<Outcome(const Core::File&, std::string& bytes)>& read) const;
    /// Moves both files out of the way, for a fresh start that destroys nothing.
    void SetAside() const;

private:
    std::string HashKey(int index) const { return indexKey + "_hash" + std::to_string(index); }
    void SetAside(int index) const;

    std::string name, indexKey;
};

}  // namespace Corvane::KeldarFootball
