#pragma once

#include <set>
#include <string>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Finds what ships and nobody needs. Texts count from when it is made, files from the start of the run.
class UnusedContent {
public:
    UnusedContent();
    ~UnusedContent();
    UnusedContent(const UnusedContent&) = delete;
    UnusedContent& operator=(const UnusedContent&) = delete;

    /// A line for each file and text of content/ that nobody has asked for: `unused name=pictures/icons/ball.svg`. What
    /// only drawing needs, such as shaders, counts as used.
    void Tell() const;

private:
    std::set<std::string, std::less<>> texts;
};

}  // namespace Corvane::KeldarFootball
