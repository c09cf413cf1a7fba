#pragma once

#include <set>
#include <string>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Reports shipped content that is never used. Text lookups are tracked from construction, file reads from process
/// start.
class ContentUsageTracker {
public:
    ContentUsageTracker();
    ~ContentUsageTracker();
    ContentUsageTracker(const ContentUsageTracker&) = delete;
    ContentUsageTracker& operator=(const ContentUsageTracker&) = delete;

    /// Prints `unused name=pictures/icons/ball.svg` for each file and text in content/ that was never requested.
    /// Shaders and documentation are never reported.
    void PrintUnused() const;

private:
    std::set<std::string, std::less<>> requestedKeys;
};

}  // namespace Corvane::KeldarFootball
